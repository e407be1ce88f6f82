import { ask, asCaller, serveJson, text } from '../_shared/serve.ts';
import { describe, scan } from './scan.ts';

const outside = {
  fetch: (url: string, init: RequestInit) => fetch(url, init),
  lookUp: (name: string, type: 'A' | 'AAAA') => Deno.resolveDns(name, type),
};

/** Tells a room's members what is at an address that one of them has pasted, or what a video is called. */
serveJson(async (call) => {
  await ask(asCaller(call), 'may_scan', { p_room: text(call.body.roomId) });
  const url = text(call.body.url);
  return call.body.describe === true ? describe(url, outside) : scan(url, outside);
});
