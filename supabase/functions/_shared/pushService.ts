import { Refusal } from './serve.ts';

/** A push on its way to one phone. */
export type Push = {
  id: number;
  token: string;
  draws: number;
  channel: string | null;
  tag: string | null;
  title: string;
  body: string | null;
  data: Record<string, string>;
  ttl_s: number;
};

/** `gone`: the phone is no longer there. `refused`: this push would never arrive. `later`: worth another try. */
export type Outcome = 'sent' | 'gone' | 'refused' | 'later';
export type PushService = (push: Push) => Promise<Outcome>;

type Account = { project_id: string; client_email: string; private_key: string; token_uri: string };

const SCOPE = 'https://www.googleapis.com/auth/firebase.messaging';
let access: { token: string; until: number } | null = null;

/**
 * The service that the settings name: `PUSH_ACCOUNT` holds its account file as text, `PUSH_URL` its address when it is
 * not the usual one. None without an account.
 */
export function pushService(): PushService | null {
  const text = Deno.env.get('PUSH_ACCOUNT');
  if (!text) return null;
  const account = JSON.parse(text) as Account;
  const host = Deno.env.get('PUSH_URL') ?? 'https://fcm.googleapis.com';
  const address = `${host}/v1/projects/${account.project_id}/messages:send`;
  return async (push) => {
    const answer = await fetch(address, {
      method: 'POST',
      headers: { Authorization: `Bearer ${await accessToken(account)}`, 'Content-Type': 'application/json' },
      body: JSON.stringify({ message: messageOf(push) }),
    }).catch(() => null);
    await answer?.body?.cancel();
    if (answer?.ok) return 'sent';
    if (!answer || answer.status === 401 || answer.status === 429 || answer.status >= 500) return 'later';
    return answer.status === 404 ? 'gone' : 'refused';
  };
}

/** Phones that draw for themselves, and pushes that show nothing, get the data alone. */
export function messageOf({ token, draws, channel, tag, title, body, data, ttl_s }: Push) {
  const { from: _, ...allowed } = data; // the service keeps this name for itself; `sender` says the same
  const android = { priority: 'high', ttl: `${Math.max(0, ttl_s)}s` };
  if (draws > 0 || !channel) return { token, data: allowed, android };
  const notification = { channel_id: channel, ...(tag && { tag }) };
  return { token, data: allowed, notification: { title, body: body ?? '' }, android: { ...android, notification } };
}

async function accessToken(account: Account): Promise<string> {
  const now = Math.floor(Date.now() / 1000);
  if (access && access.until > now + 60) return access.token;
  const claims = { iss: account.client_email, scope: SCOPE, aud: account.token_uri, iat: now, exp: now + 3600 };
  const signed = `${encode(JSON.stringify({ alg: 'RS256', typ: 'JWT' }))}.${encode(JSON.stringify(claims))}`;
  const key = await crypto.subtle.importKey(
    'pkcs8',
    Uint8Array.from(atob(account.private_key.replace(/-----[^-]+-----|\s/g, '')), (letter) => letter.charCodeAt(0)),
    { name: 'RSASSA-PKCS1-v1_5', hash: 'SHA-256' },
    false,
    ['sign'],
  );
  const signature = await crypto.subtle.sign('RSASSA-PKCS1-v1_5', key, new TextEncoder().encode(signed));
  const assertion = `${signed}.${encode(String.fromCharCode(...new Uint8Array(signature)))}`;
  const answer = await fetch(account.token_uri, {
    method: 'POST',
    body: new URLSearchParams({ grant_type: 'urn:ietf:params:oauth:grant-type:jwt-bearer', assertion }),
  });
  if (!answer.ok) throw new Refusal(502, 'push service');
  const { access_token, expires_in } = (await answer.json()) as { access_token: string; expires_in: number };
  access = { token: access_token, until: now + expires_in };
  return access_token;
}

const encode = (text: string) => btoa(text).replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '');
