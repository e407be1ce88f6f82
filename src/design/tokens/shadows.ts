/** Soft shadows: `card` under whatever floats, `accent` under the centre action and nothing else. */
export const shadow = {
  card: { color: '#2A1F29', opacity: 0.06, radius: 24, offsetY: 6, elevation: 3 },
  accent: { color: '#7A3B78', opacity: 0.35, radius: 20, offsetY: 8, elevation: 8 },
};

export function shadowFor(name: keyof typeof shadow) {
  const { color, opacity, radius, offsetY, elevation } = shadow[name];
  return {
    shadowColor: color,
    shadowOpacity: opacity,
    shadowRadius: radius / 2,
    shadowOffset: { width: 0, height: offsetY },
    elevation,
  };
}
