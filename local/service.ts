import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import type { Database } from './database/database';
import type { Answer, Call } from './http';
import type { Mailbox } from './mailbox';
import type { Settings } from './settings';
import type { TokenFault } from './tokens';

/** What every service is given. */
export type Ground = {
  db: Database;
  settings: Settings;
  /** Signs and checks tokens. */
  secret: string;
  anonKey: string;
  serviceKey: string;
  /** For files that belong to this backend's data. Exists; removed at the end when the data lives in memory. */
  folder: string;
  mailbox: Mailbox;
  /** Where this process can reach itself. Known once it listens, so read it when it is needed. */
  origin(): string;
  /** Unexpected failures, for the person at the terminal. Never tokens, passwords or bodies. */
  log(message: string, error?: unknown): void;
};

/** One of the interfaces of a project: `/auth/v1`, `/rest/v1` and so on. */
export type Service = {
  handle(call: Call): Promise<Answer>;
  /** What a token that can't be trusted is answered with; each service words it in its own way. */
  badToken(fault: TokenFault): Answer;
  /** Whether a request needs neither key nor token, as signed addresses do. */
  open?(call: Call): boolean;
  /** WebSockets under the service's address. */
  upgrade?(request: IncomingMessage, socket: Duplex, head: Buffer): void;
  /** After the migrations have run, before the first request. */
  start?(): Promise<void>;
  stop?(): Promise<void>;
};
