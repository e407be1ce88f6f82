/*
 * Gives a worker thread the globals that a bundled function expects, `Deno` and `WebSocket`.
 * Calling `Deno.serve` hooks the handler to the thread's message port: each request that comes in
 * is rebuilt as a `Request`, and the answer goes back as one head, its parts and an end, all under
 * the request's `id`. Requests aren't queued, so pieces of several answers may interleave and only
 * the `id` tells them apart.
 */
import { resolve } from 'node:dns/promises';
import { parentPort } from 'node:worker_threads';
import { WebSocket } from 'ws';

/** A request on its way into a worker. */
export type Asked = {
  id: number;
  url: string;
  method: string;
  headers: [string, string][];
  body: Uint8Array | null;
  ip: string;
};

/** What a worker tells: that it takes requests, and each answer in pieces. */
export type Told =
  | { kind: 'serving' }
  | { kind: 'head'; id: number; status: number; headers: [string, string][] }
  | { kind: 'part'; id: number; bytes: Uint8Array }
  | { kind: 'end'; id: number; whole: boolean };

type Info = { remoteAddr: { transport: 'tcp'; hostname: string; port: number } };
type Handler = (request: Request, info: Info) => Response | Promise<Response>;
type Options = { handler?: Handler; onError?: (error: unknown) => Response | Promise<Response> };

const port = parentPort;
/**
 * Outside a worker thread `parentPort` is null, and whatever is told is dropped silently.
 */
const tell = (told: Told) => port?.postMessage(told);

function serve(first: Handler | Options, second?: Handler) {
  const options = typeof first === 'function' ? {} : first;
  const handler = typeof first === 'function' ? first : (second ?? first.handler);
  if (!handler) throw new TypeError('Deno.serve needs a handler');

  async function respond({ url, method, headers, body, ip }: Asked): Promise<Response> {
    try {
      const request = new Request(url, { method, headers, body: body as Uint8Array<ArrayBuffer> | null });
      return (await handler?.(request, { remoteAddr: { transport: 'tcp', hostname: ip, port: 0 } })) as Response;
    } catch (error) {
      // When `onError` itself throws or rejects, the error passes on to the catch in `answer`.
      if (options.onError) return options.onError(error);
      console.error(error);
      return new Response('Internal Server Error', { status: 500 });
    }
  }
  async function answer(asked: Asked) {
    const { id } = asked;
    try {
      const response = await respond(asked);
      tell({ kind: 'head', id, status: response.status, headers: [...response.headers] });
      for await (const bytes of response.body ?? []) tell({ kind: 'part', id, bytes });
      tell({ kind: 'end', id, whole: true });
    } catch (error) {
      console.error(error);
      // If this comes before a head, the asker gets a plain 500; after one, the body it is reading
      // breaks off.
      tell({ kind: 'end', id, whole: false });
    }
  }
  port?.on('message', (asked: Asked) => void answer(asked));
  // From here on, a worker that ends is reported as crashed rather than as never started.
  tell({ kind: 'serving' });
}

const env = {
  get: (name: string) => process.env[name],
  has: (name: string) => name in process.env,
  toObject: () => ({ ...process.env }),
};

// What the hosted service has built in and Node.js 20 has not.
Object.assign(globalThis, { Deno: { serve, env, resolveDns: resolve }, WebSocket });
