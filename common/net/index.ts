export * as pellago from './pellago/index.ts';
export * as ridi4z from './ridi4z/index.ts';
