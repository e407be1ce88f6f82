import { scrubText } from './scrub';

/** A failure as the backend takes it. It holds no word of the user's. */
export type CrashRecord = {
  message: string;
  stack?: string;
  /** The area and the action, as in "push.wake". */
  where?: string;
  /** The app ended with it. */
  fatal: boolean;
  platform: 'android' | 'ios' | null;
  app_version: string | null;
};

type Facts = { platform: string | null; version: string | null };

const WHERE = /^[\w.:/-]{1,60}$/;
const VERSION = /^\d{1,3}\.\d{1,3}\.\d{1,4}$/;

/** Null when the error says nothing. */
export function toCrash(error: unknown, where: string, fatal: boolean, device: Facts): CrashRecord | null {
  const { message: words, stack: trace } = Object(error) as { message?: unknown; stack?: unknown };
  const message = scrubText(typeof words === 'string' ? words : String(error ?? ''), 300).trim();
  if (!message) return null;
  const stack = typeof trace === 'string' && scrubText(trace, 4000);
  return {
    message,
    ...(stack && { stack }),
    ...(WHERE.test(where) && { where }),
    fatal,
    platform: device.platform === 'android' || device.platform === 'ios' ? device.platform : null,
    app_version: device.version && VERSION.test(device.version) ? device.version : null,
  };
}
