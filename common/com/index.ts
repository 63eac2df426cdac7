export * as orvane from './orvane/index.ts';
