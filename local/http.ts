import type { IncomingHttpHeaders } from 'node:http';
import type { Readable } from 'node:stream';
import type { Caller } from './database/caller';

/** A request to one of the services, with the caller's token already checked. */
export type Call = {
  method: string;
  /** What follows the service's own address, decoded segment by segment: `/rest/v1/messages` gives `['messages']`. */
  path: string[];
  query: URLSearchParams;
  headers: IncomingHttpHeaders;
  caller: Caller;
  /** The address that the caller reached this backend under, without a slash at the end. */
  origin: string;
  /** The address that the caller came from. */
  ip: string;
  stream: Readable;
  /** The whole body; refuses with 413 past the limit. */
  bytes(limit?: number): Promise<Buffer>;
  /** The body as JSON, undefined when there is none; refuses with 400 when it is not JSON. */
  json(): Promise<unknown>;
};

export type Answer = {
  status: number;
  headers?: Record<string, string>;
  /** Objects go out as JSON. */
  body?: Buffer | string | Readable | object | null;
};

/** Ends a request with this answer, from anywhere inside a service. */
export class Refusal extends Error {
  constructor(readonly answer: Answer) {
    super(`refused with ${answer.status}`);
  }
}
