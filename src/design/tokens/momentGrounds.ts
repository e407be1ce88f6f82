/** Grounds for a moment of words alone, from the top left to the bottom right. */
export const MOMENT_GROUNDS = [
  { key: 'plum', label: 'Plum', from: '#8A3468', to: '#3B1530' },
  { key: 'sunset', label: 'Sunset', from: '#C2410C', to: '#9D174D' },
  { key: 'ocean', label: 'Ocean', from: '#1D4ED8', to: '#0F766E' },
  { key: 'forest', label: 'Forest', from: '#166534', to: '#134E4A' },
  { key: 'dusk', label: 'Dusk', from: '#6D28D9', to: '#1E1B4B' },
  { key: 'ember', label: 'Ember', from: '#B91C1C', to: '#7C2D12' },
  { key: 'rose', label: 'Rose', from: '#BE185D', to: '#6B21A8' },
  { key: 'night', label: 'Night', from: '#3F3F46', to: '#09090B' },
] as const;
