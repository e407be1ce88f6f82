/*
 * Starts the auth service on a test host and gives tests what they need to drive it: clients, a
 * movable clock, the mails sent and raw requests. Everything hangs on the one host, so accounts,
 * mails and the clock's shift last from test to test until `close`.
 */
import { hostServices } from '../kit';
import { changeSettings, DEFAULT_SETTINGS, type SettingsChange } from '../settings';
import { createAuth } from './service';

/** The auth service alone, with a clock that tests move. */
export async function startAuth({ googleKeys, ...auth }: SettingsChange['auth'] & { googleKeys?: string } = {}) {
  // Added to the real time at each reading, so the clock also runs on between calls of `pass`.
  let ahead = 0;
  const now = () => Date.now() + ahead;
  // `googleKeys` goes to the service only when it is set; the other options become auth settings
  // over the defaults.
  const host = await hostServices(
    (ground) => ({ 'auth/v1': createAuth(ground, { now, ...(googleKeys && { googleKeys }) }) }),
    { settings: changeSettings(DEFAULT_SETTINGS, { auth }) },
  );
  const { anonKey, mailbox } = host.ground;
  return {
    db: host.db,
    url: host.url,
    /** Moves the service's clock. */
    pass: (seconds: number) => void (ahead += seconds * 1000),
    /** One phone: what it keeps is its own. */
    phone: () => host.clientOf({ auth: { autoRefreshToken: false, persistSession: false } }).auth,
    // Takes the first mail that the mailbox lists, and throws if there is none, so that a test
    // fails with the address in its message.
    async mailTo(email: string) {
      const [mail] = await mailbox.list(email);
      if (!mail) throw new Error(`no mail to ${email}`);
      return { ...mail, code: mail.code ?? '', link: /https?:\S+/.exec(mail.text)?.[0] ?? '' };
    },
    mails: async (email: string) => (await mailbox.list(email)).length,
    /** A request as no client would send it. */
    send: (method: string, path: string, body?: string, token: string = anonKey) =>
      fetch(`${host.url}/auth/v1/${path}`, {
        method,
        headers: { apikey: anonKey, Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
        body,
        redirect: 'manual',
      }),
    close: host.close,
  };
}

export type AuthKit = Awaited<ReturnType<typeof startAuth>>;
