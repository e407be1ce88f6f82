import { randomBytes } from 'node:crypto';
import { mkdtemp, rm } from 'node:fs/promises';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { createAuth } from './auth/service';
import { openEmbedded } from './database/embedded';
import { preparePlatform } from './database/platform';
import { createFunctions } from './functions/service';
import { Refusal, type Answer, type Call } from './http';
import { createMailbox } from './mailbox';
import { createRealtime } from './realtime/service';
import { createRest } from './rest/service';
import type { Ground, Service } from './service';
import { DEFAULT_SETTINGS, type Settings } from './settings';
import { createStorage } from './storage/service';
import { readToken, signToken } from './tokens';

export type Options = {
  port?: number;
  settings?: Partial<Settings>;
  /** Where the migrations are; tests bring their own. */
  migrations?: string;
};

export type Backend = Awaited<ReturnType<typeof startBackend>>;

/** A whole project in this process. */
export async function startBackend(options: Options = {}) {
  const db = await openEmbedded(null);
  await preparePlatform(db);
  const folder = await mkdtemp(join(tmpdir(), 'velmora-'));
  const secret = randomBytes(32).toString('hex');
  const keyFor = (role: string) =>
    signToken({ iss: 'supabase', role, iat: Math.floor(Date.now() / 1000), exp: 4102444800 }, secret);
  let url = '';
  const ground: Ground = {
    db,
    settings: { ...DEFAULT_SETTINGS, ...options.settings },
    secret,
    anonKey: keyFor('anon'),
    serviceKey: keyFor('service_role'),
    folder,
    mailbox: createMailbox(),
    origin: () => url,
    log: (message, error) => console.error(`[local] ${message}`, error ?? ''),
  };
  const services: Record<string, Service> = {
    '/auth/v1': createAuth(ground),
    '/rest/v1': createRest(ground),
    '/realtime/v1': createRealtime(ground),
    '/storage/v1': createStorage(ground),
    '/functions/v1': createFunctions(ground),
  };
  for (const service of Object.values(services)) await service.start?.();

  const serviceAt = (path: string) =>
    Object.entries(services).find(([prefix]) => path === prefix || path.startsWith(`${prefix}/`));
  const server = createServer((request, response) => {
    void answer(request, response, ground, serviceAt).catch((error: unknown) => {
      ground.log('request failed', error);
      response.destroy();
    });
  });
  server.on('upgrade', (request, socket, head) => {
    const found = serviceAt(new URL(request.url ?? '/', 'http://local').pathname);
    if (found?.[1].upgrade) found[1].upgrade(request, socket, head);
    else socket.destroy();
  });
  await new Promise<void>((resolve) => server.listen(options.port ?? 0, '127.0.0.1', resolve));
  url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

  return {
    url,
    anonKey: ground.anonKey,
    serviceKey: ground.serviceKey,
    db,
    mailbox: ground.mailbox,
    async close() {
      for (const service of Object.values(services)) await service.stop?.();
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
      await db.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}

async function answer(
  request: IncomingMessage,
  response: ServerResponse,
  ground: Ground,
  serviceAt: (path: string) => [string, Service] | undefined,
) {
  const url = new URL(request.url ?? '/', ground.origin());
  const found = serviceAt(url.pathname);
  response.setHeader('Access-Control-Allow-Origin', '*');
  if (!found) return send(response, { status: 404, body: { message: 'no such address' } });
  const [prefix, service] = found;
  const call: Call = {
    method: request.method ?? 'GET',
    path: url.pathname.slice(prefix.length).split('/').filter(Boolean).map(decodeURIComponent),
    query: url.searchParams,
    headers: request.headers,
    caller: { role: 'anon', claims: {} },
    origin: ground.origin(),
    ip: request.socket.remoteAddress ?? '127.0.0.1',
    stream: request,
    bytes: (limit = 1 << 20) => readAll(request, limit),
    async json() {
      const text = (await call.bytes()).toString();
      return text === '' ? undefined : (JSON.parse(text) as unknown);
    },
  };
  const token = /^Bearer (.+)$/i.exec(request.headers.authorization ?? '')?.[1] ?? request.headers.apikey;
  if (typeof token === 'string') {
    const read = readToken(token, ground.secret);
    if ('fault' in read) return send(response, service.badToken(read.fault));
    call.caller = { role: read.claims.role as Call['caller']['role'], claims: read.claims };
  } else if (!service.open?.(call)) {
    return send(response, { status: 401, body: { message: 'No API key found in request' } });
  }
  try {
    await send(response, await service.handle(call));
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    await send(response, error.answer);
  }
}

async function readAll(stream: Readable, limit: number): Promise<Buffer> {
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of stream) {
    size += (part as Buffer).length;
    if (size > limit) throw new Refusal({ status: 413, body: { message: 'Payload too large' } });
    parts.push(part as Buffer);
  }
  return Buffer.concat(parts);
}

async function send(response: ServerResponse, { status, headers, body }: Answer) {
  const json = body !== null && typeof body === 'object' && !Buffer.isBuffer(body) && !(body instanceof Readable);
  response.writeHead(status, { ...(json && { 'Content-Type': 'application/json; charset=utf-8' }), ...headers });
  if (body instanceof Readable) return pipeline(body, response);
  response.end(json ? JSON.stringify(body) : body);
}
