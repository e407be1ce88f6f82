type Props = {
  /** Diameter of the circle. */
  size: number;
  /** Hex colours of the light and of what it surrounds. */
  color: string;
  core: string;
  paused?: boolean;
};

/** Threads of light that wander around a circle. The circle itself is the parent's, of the same size. */
export function EnergyRim(_props: Props) {
  return null;
}
