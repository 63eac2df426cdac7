/** A file's text. */
declare module '*?raw' {
  const text: string;
  export default text;
}
/** A file as an address that holds all of it. */
declare module '*?inline' {
  const address: string;
  export default address;
}
