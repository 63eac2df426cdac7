/** Imports a file's contents as a string. */
declare module '*?raw' {
  const text: string;
  export default text;
}
/** Imports a file as a data: URL. */
declare module '*?inline' {
  const url: string;
  export default url;
}
