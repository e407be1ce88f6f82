/** The places of the couple's home, in the order of the tabs and of swiping. */
export const PLACES = [
  { key: 'chat', label: 'Chat' },
  { key: 'games', label: 'Games' },
  { key: 'watch', label: 'Watch' },
  { key: 'memories', label: 'Memories' },
  { key: 'plan', label: 'Plans' },
] as const;

export type PlaceKey = (typeof PLACES)[number]['key'];
