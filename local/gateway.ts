import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Duplex } from 'node:stream';
import { send } from './answers';
import { isRole, type Caller } from './database/caller';
import { Refusal, type Answer, type Call } from './http';
import { bodyOf, originOf, readTarget, type Target } from './requests';
import { turnAway, type Handlers } from './server';
import type { Ground, Service } from './service';
import { readToken } from './tokens';

/** What is asked for outside the services: the app and the pages for people. */
export type Visit = Target & { method: string; headers: IncomingMessage['headers']; origin: string; ip: string };

/** The services by the two segments that their addresses begin with, such as `rest/v1`. */
export type Services = Record<string, Service>;

/** Leads every request to the service or page it is for, and makes sure that each gets an answer. */
export function createGateway(ground: Ground, services: Services, visit: (visit: Visit) => Promise<Answer>): Handlers {
  const serviceAt = ([first, second]: string[]) => {
    const name = `${first}/${second}`;
    return Object.hasOwn(services, name) ? services[name] : undefined;
  };

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<Answer> {
    const { fault, ...target } = readTarget(request.url);
    const origin = originOf(request, ground.origin());
    const method = request.method ?? 'GET';
    const service = serviceAt(target.path);
    const ip = (request.socket.remoteAddress ?? '127.0.0.1').replace(/^::ffff:/, '');
    if (!service) return visit({ ...target, method, headers: request.headers, origin, ip });
    if (fault) return { status: 400, body: { message: fault } };

    // Phones and pages of any origin may call the services; only a token opens anything. Functions have to say so
    // themselves: one that forgets it fails here as it would on a hosted project.
    if (target.path[0] !== 'functions') {
      response.setHeader('Access-Control-Allow-Origin', '*');
      response.setHeader('Access-Control-Expose-Headers', EXPOSED);
      if (method === 'OPTIONS') return preflight(request);
    }
    const call: Call = Object.assign(bodyOf(request), {
      method,
      path: target.path.slice(2),
      query: target.query,
      headers: request.headers,
      caller: STRANGER,
      origin,
      ip,
    });
    const caller = identify(request.headers, service.open?.(call) ?? false, service);
    if ('status' in caller) return caller;
    call.caller = caller;
    return service.handle(call);
  }

  /** Who asks, or what an untrusted caller is answered with. */
  function identify(headers: IncomingMessage['headers'], open: boolean, service: Service): Caller | Answer {
    const bearer = /^Bearer +(\S+)$/i.exec(headers.authorization ?? '')?.[1];
    const key = headers.apikey;
    if (!open && key === undefined && bearer === undefined) return NO_KEY;
    if (!open && key !== undefined && !isKey(key)) return WRONG_KEY;
    const token = bearer ?? key;
    if (typeof token !== 'string') return STRANGER;
    const read = readToken(token, ground.secret);
    const role = 'claims' in read ? (read.claims.role ?? 'anon') : null;
    if ('claims' in read && isRole(role)) return { role, claims: read.claims };
    return open ? STRANGER : service.badToken('fault' in read ? read.fault : 'malformed');
  }

  function isKey(key: unknown): boolean {
    if (key === ground.anonKey || key === ground.serviceKey) return true;
    const read = readToken(String(key), ground.secret); // a key of an earlier day
    return 'claims' in read && (read.claims.role === 'anon' || read.claims.role === 'service_role');
  }

  return {
    async request(request, response) {
      try {
        await send(request, response, await answer(request, response));
      } catch (error) {
        if (!(error instanceof Refusal)) ground.log(`${request.method} ${request.url?.split('?')[0]} failed`, error);
        if (response.headersSent || response.destroyed) return void response.destroy();
        for (const name of response.getHeaderNames()) if (!name.startsWith('access-')) response.removeHeader(name);
        await send(request, response, error instanceof Refusal ? error.answer : FAILED).catch(() => response.destroy());
      } finally {
        request.resume(); // what is left of a body stands before the next request on this line
      }
    },

    upgrade(request: IncomingMessage, socket: Duplex, head: Buffer) {
      try {
        const { path, query, fault } = readTarget(request.url);
        const service = serviceAt(path);
        if (fault) turnAway(socket, 400, fault);
        else if (request.headers.upgrade?.toLowerCase() !== 'websocket')
          turnAway(socket, 400, 'Only WebSockets are spoken here.');
        else if (!service?.upgrade) turnAway(socket, 404, 'There is no WebSocket at this address.');
        else if (!isKey(request.headers.apikey ?? query.get('apikey'))) turnAway(socket, 401, 'Invalid API key');
        else service.upgrade(request, socket, head);
      } catch (error) {
        if (!(error instanceof Refusal)) ground.log('a WebSocket could not be opened', error);
        turnAway(socket, error instanceof Refusal ? error.answer.status : 500, 'This WebSocket could not be opened.');
      }
    },
  };
}

const STRANGER: Caller = { role: 'anon', claims: {} };

const NO_KEY: Answer = {
  status: 401,
  body: {
    message: 'No API key found in request',
    hint: 'No `apikey` request header or url param was found.',
  },
};
const WRONG_KEY: Answer = {
  status: 401,
  body: { message: 'Invalid API key', hint: 'Double check your Supabase `anon` or `service_role` API key.' },
};
const FAILED: Answer = { status: 500, body: { message: 'Something went wrong on the server.' } };

const EXPOSED =
  'Accept-Ranges, Content-Disposition, Content-Encoding, Content-Length, Content-Location, Content-Profile, ' +
  'Content-Range, ETag, Location, Preference-Applied, Range-Unit, Retry-After, X-Supabase-Api-Version';

/** Browsers ask first whether a page of another origin may send this request. */
const preflight = (request: IncomingMessage): Answer => ({
  status: 204,
  headers: {
    'Access-Control-Allow-Methods': 'GET, HEAD, POST, PUT, PATCH, DELETE, OPTIONS',
    'Access-Control-Allow-Headers': request.headers['access-control-request-headers'] ?? '*',
    'Access-Control-Max-Age': '7200',
  },
});
