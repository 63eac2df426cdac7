import type { Questions, ToPage, ToShell } from '../messages.ts';
import type { PageBridge } from '../platform/PageBridge.ts';

declare const platform: PageBridge;

/** Returns the answer that came with the page, or undefined if the shell refused this page. */
export const ask = <Name extends keyof Questions>(message: Name) =>
  platform.ask(message) as Questions[Name] | undefined;

export const tell = <Name extends keyof ToShell>(message: Name, ...values: ToShell[Name]): void =>
  platform.tell(message, ...values);

export const on = <Name extends keyof ToPage>(message: Name, listener: (...values: ToPage[Name]) => void): void =>
  platform.on(message, listener as (...values: unknown[]) => void);
