/** A push on its way to one phone. */
export type Push = {
  id: number;
  token: string;
  kind: string;
  style: string | null;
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
const PATIENCE_MS = 10_000; // a ring is of no use later
const ACCESS_S = 3600;
let access: { token: Promise<string>; until: number } | null = null;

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
    try {
      const answer = await fetch(address, {
        method: 'POST',
        headers: { Authorization: `Bearer ${await accessToken(account)}`, 'Content-Type': 'application/json' },
        body: JSON.stringify({ message: messageOf(push) }),
        signal: AbortSignal.timeout(PATIENCE_MS),
      });
      await answer.body?.cancel();
      if (answer.ok) return 'sent';
      if (answer.status === 404) return 'gone';
      if (answer.status === 401) access = null;
      return answer.status === 401 || answer.status === 429 || answer.status >= 500 ? 'later' : 'refused';
    } catch (error) {
      console.error(`push service: ${error instanceof Error ? error.message : 'failed'}`);
      return 'later';
    }
  };
}

/**
 * Data alone: a phone runs none of the app for a push that the service itself shows, and gives that one an id that the app
 * doesn't know. The app's library shows whatever names a title, a message and a channel, under its tag. So these are left
 * out for phones that draw chats, check-ins and calls for themselves, and for whoever is shown nothing.
 */
function messageOf({ token, kind, style, draws, channel, tag, title, body, data, ttl_s }: Push) {
  const { from: _, ...allowed } = data; // the service keeps this name for itself; `sender` says the same
  const isDrawn = draws > 0 && (style !== null || kind.startsWith('call'));
  const shown = !isDrawn && channel !== null && { title, message: body ?? '', channelId: channel };
  const isChat = data.messageId !== undefined || kind === 'reaction';
  return {
    token,
    data: { ...allowed, ...shown, ...(tag && { tag }) },
    android: {
      // A phone that gets many urgent pushes which show nothing holds back the next, rings included.
      priority: channel === null ? 'normal' : 'high',
      ttl: `${Math.max(0, ttl_s)}s`,
      ...(isChat && data.roomId && { collapse_key: collapseKey(data.roomId) }),
    },
  };
}

/**
 * For a phone that is offline the service keeps a hundred pushes, and then drops them all, calls too. Of those with one
 * key it keeps the last, but it knows four keys a phone at most.
 */
const collapseKey = (roomId: string) => `chat-${Number.parseInt(roomId.slice(0, 8), 16) % 3}`;

/** One for all pushes, renewed a few minutes before it ends. */
function accessToken(account: Account): Promise<string> {
  if (access && Date.now() < access.until) return access.token;
  const mine = { token: newAccessToken(account), until: Date.now() + (ACCESS_S - 300) * 1000 };
  mine.token.catch(() => {
    if (access === mine) access = null;
  });
  access = mine;
  return mine.token;
}

async function newAccessToken(account: Account): Promise<string> {
  const now = Math.floor(Date.now() / 1000);
  const claims = { iss: account.client_email, scope: SCOPE, aud: account.token_uri, iat: now, exp: now + ACCESS_S };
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
    signal: AbortSignal.timeout(PATIENCE_MS),
  });
  if (!answer.ok) throw new Error(`no access, status ${answer.status}`);
  return ((await answer.json()) as { access_token: string }).access_token;
}

const encode = (text: string) => btoa(text).replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '');
