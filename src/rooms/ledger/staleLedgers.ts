import { createListeners } from '@/listeners';

const shown = createListeners();

/** Runs whenever the user has changed what others see of them, until the returned function is called. */
export const onLedgerStale = shown.add;

/** Makes every ledger on the screen read again at once, after the user's own presence or sharing has changed. */
export const markLedgerStale = (): void => void shown.tell();
