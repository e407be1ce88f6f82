import { ask, asCaller, serveJson } from '../_shared/serve.ts';

const SECONDS = 12 * 3600;

/**
 * Credentials for the relay through which calls go when two phones can't reach each other. `TURN_URLS` names its
 * addresses, separated by commas, and `TURN_SECRET` is the secret that the relay was started with.
 */
serveJson(async (call) => {
  const person = await ask<string>(asCaller(call), 'relay_ticket');
  const expiresAt = Math.floor(Date.now() / 1000) + SECONDS;
  const urls = (Deno.env.get('TURN_URLS') ?? '').split(',').filter(Boolean);
  const secret = Deno.env.get('TURN_SECRET');
  if (!secret || urls.length === 0) return { iceServers: [], expiresAt };
  const username = `${expiresAt}:${person}`;
  const key = await crypto.subtle.importKey(
    'raw',
    new TextEncoder().encode(secret),
    { name: 'HMAC', hash: 'SHA-1' },
    false,
    ['sign'],
  );
  const mark = await crypto.subtle.sign('HMAC', key, new TextEncoder().encode(username));
  const credential = btoa(String.fromCharCode(...new Uint8Array(mark)));
  return { iceServers: [{ urls, username, credential }], expiresAt };
});
