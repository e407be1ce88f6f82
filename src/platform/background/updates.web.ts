import { createListeners } from '@/listeners';
import type { Updates } from './updates.types';

const listeners = createListeners();
let isPending = false;

const scriptsOf = (page: Document) =>
  [...page.querySelectorAll('script[src]')].map((script) => script.getAttribute('src'));

/** A new build on the server is a page's update; loading the page again fetches and starts it. */
export const updates: Updates = {
  isEnabled: process.env.NODE_ENV === 'production',
  async check() {
    const answer = await fetch('/', { cache: 'no-store' });
    if (!answer.ok) throw new Error(`The page answered ${answer.status}.`);
    const newest = new DOMParser().parseFromString(await answer.text(), 'text/html');
    // A page names the scripts it starts with, and every build gives them new names. More load while it runs.
    const running = scriptsOf(document);
    return scriptsOf(newest).some((script) => !running.includes(script));
  },
  async fetch() {
    if (isPending) return;
    isPending = true;
    listeners.tell();
  },
  isPending: () => isPending,
  onPending: listeners.add,
  async restart() {
    await fetch('/', { cache: 'no-store' }); // without a network there would be no page to come back to
    location.reload();
  },
};
