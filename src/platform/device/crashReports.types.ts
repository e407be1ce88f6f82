import type { ComponentType } from 'react';

export type CrashReports = {
  /**
   * Starts the service. Nothing personal goes there: every event and every note of what led to it passes through
   * `scrub`, without the user, the machine's name, touches or navigation. Throws when the service can't start.
   */
  start(options: {
    address: string;
    environment: 'production' | 'development';
    scrub: <Part extends object>(part: Part) => Part;
  }): Promise<void>;
  /** Sends an error with the area and action it happened in. Does nothing before the start. */
  capture(error: unknown, where: string): void;
  /** What the service wants around the whole app. Without a service the app stays as it is. */
  wrap<Props extends Record<string, unknown>>(app: ComponentType<Props>): ComponentType<Props>;
};
