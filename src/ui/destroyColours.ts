/** The ink of whatever can't be undone, by theme. */
export const destroyColours = { dark: '#F87171', light: '#DC2626' } as const;
