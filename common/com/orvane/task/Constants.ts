/** Constants that the library shares with its host, the server and the host's task database. */
export * as Constants from './constant/vocabulary.ts';
