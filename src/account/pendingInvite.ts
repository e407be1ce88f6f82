import { fieldsIn } from '@/backend/models/fields';
import { storage } from '@/platform/kept/storage';
import { createStore } from '@/store';

const INVITE = 'velmora.journey.invite';
const LIFETIME_MS = 86_400_000;

/** The invite of a link that was opened before it could be used. There is one for the phone, whoever signs in. */
export function createPendingInvite(now: () => number = Date.now) {
  const invite = createStore<string | null>(null);
  let isDecided = false; // kept or cleared in this run, which counts more than what was stored

  function start() {
    void storage.read(INVITE).then(
      (text) => isDecided || invite.set(readInvite(text, now())),
      () => {},
    );
  }
  function keep(code: string) {
    isDecided = true;
    invite.set(code);
    void storage.write(INVITE, JSON.stringify({ code, at: now() })).catch(() => {});
  }
  function clear() {
    isDecided = true;
    invite.set(null);
    void storage.remove(INVITE).catch(() => {});
  }
  return { invite, start, keep, clear };
}

function readInvite(text: string | null, now: number): string | null {
  const { code, at } = fieldsIn(text);
  return typeof code === 'string' && typeof at === 'number' && now - at < LIFETIME_MS ? code : null;
}
