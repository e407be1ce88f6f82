import type { GlowKey } from '@/rooms/ledger/presence';

/** What can be picked with one press, and the feeling whose colours each takes. */
export const FEELING_OPTIONS: readonly { key: GlowKey; colourOf: string }[] = [
  { key: 'steady', colourOf: 'steady' },
  { key: 'wired', colourOf: 'wired' },
  { key: 'flat', colourOf: 'buzzing' },
  { key: 'tender', colourOf: 'tender' },
];
