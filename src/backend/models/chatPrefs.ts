import { looseText, type Raw } from './fields';

/** The user's own choices for one chat. Not available when the backend lacks them. */
export type ChatPrefs = { muted: boolean; clearedBefore: string | null; available: boolean };

/** The choices for a chat; it has no row until the first is made. */
export const toChatPrefs = (row: Raw<'chat_prefs'> | null): ChatPrefs => ({
  muted: row?.muted === true,
  clearedBefore: looseText(row?.cleared_before) || null,
  available: true,
});
