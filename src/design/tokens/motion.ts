/** Classic motion: times in ms, distances in dp, scales as factors. */
export const motion = {
  /** Entrances, layout changes and the default spring duration. */
  standard: 200,
  sheet: 280,
  /** Fades in and out. */
  crossfade: 150,
  flarePulse: 600,
  darkFade: 300,
  /** A ratio. */
  sheetDamping: 0.85,
  press: 90,
  pressScale: 0.97,
  pop: 220,
  popScale: 1.05,
  roll: 320,
  /** A progress fill growing. */
  grow: 480,
  /** A progress ring moving. */
  ring: 640,
  /** A tick being drawn. */
  tick: 260,
  /** How long a done or copied state stays. */
  doneHold: 1400,
  shake: 320,
  /** A shake's largest swing. */
  shakeDistance: 5,
  /** A toast coming in. */
  toast: 240,
  /** How long a toast stays. */
  toastHold: 2600,
  /** How far a toast rises while coming in. */
  toastRise: 16,
  /** How long an undo offer stays. */
  undoHold: 5000,
  /** One cycle of the typing dots. */
  dots: 1100,
  spin: 900,
  shimmer: 1400,
  /** One swing of a waveform. */
  wave: 760,
  caret: 530,
  stagger: 28,
  /** Most entrances that are staggered. */
  staggerCap: 6,
  /** How far an entrance rises. */
  enterRise: 8,
  /** The launch veil's hold after its mark has grown in. */
  launchHold: 100,
  /** The launch veil fading out. */
  launchOut: 220,
  /** The standard ease-out curve: the control points of a cubic Bézier. */
  easeOut: [0.22, 1, 0.36, 1] as const,
  /** A pushed screen coming in. */
  push: 280,
  pushFade: 200,
  back: 220,
  backFade: 160,
  pushRise: 0.03,
  pushDepth: 0.02,
  /** The rubber-band coefficient of elastic scrolling. */
  overscroll: 0.55,
  /**
   * From a response time and a bounce: stiffness = (2π / response)², damping = 4π × (1 − bounce) / response.
   * Press answers in 0.25 s and settle in 0.45 s, both without a bounce; release in 0.35 s and sheet in 0.4 s, with 0.14.
   */
  springs: {
    press: { mass: 1, stiffness: 632, damping: 50 },
    release: { mass: 1, stiffness: 322, damping: 31 },
    sheet: { mass: 1, stiffness: 247, damping: 27 },
    settle: { mass: 1, stiffness: 195, damping: 28 },
  },
};
