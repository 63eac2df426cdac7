export * as javautil from './javautil/index.ts';
