/** The library's face: one tree of names, as hosts write them (`common.com.orvane.task.OVCalendar`). */
export * as com from './com/index.ts';
export * as net from './net/index.ts';
