import { config } from '@/platform/device/config';
import { mark } from './mark';

/** How the mark may be coloured. */
export type Colourway = {
  back: string;
  /** "none" leaves an outline only. */
  front: string;
  /** The edge of the front bubble; "none" for no edge. */
  rim: string;
  /** The ground shows between the bubbles. */
  gap: boolean;
};

/** The product's identity. What the app doesn't read is for the makers of logos, icons and pages. */
export const brand = {
  name: 'Velmora',
  wordmark: 'VELMORA',
  maker: 'Velmora',
  /** The host of the web site, where links that invite and connect lead. */
  site: config.site,
  siteComment: 'A setting of the deployment: VELMORA_SITE when the app is bundled.',
  /** Of the certificate that signs releases, for the web site's declaration of links that open the app. */
  androidCertSha256: config.androidCertSha256,
  androidCertComment: 'Pairs of hexadecimal digits joined by colons. It belongs to the key that signs the releases.',
  endorsement: 'by Velmora',
  endorsementConfirmed: true,
  endorsementSource: 'The maker has no guideline of its own: its name is the name of the product.',
  lines: {
    tagline: 'Close, without having to ask.',
    promise: 'A private space for the few people closest to you.',
    store: 'See how your people are, check in, talk, and share the day with them alone.',
    empty: 'It starts with one person you are close to.',
  },
  mark,
  palette: {
    plum: '#7A3B78',
    plumText: '#632F62',
    plumNight: '#D99AD6',
    plumDeep: '#4A2149',
    plumWash: '#F4E7F3',
    ivory: '#FAF9F6',
    white: '#FFFFFF',
    charcoal: '#2A1F29',
    night: '#171217',
    garnet: '#A8324A',
    garnetDeep: '#8A2439',
    blush: '#F8E7EA',
  },
  colourways: {
    /** On ivory or white. */
    colour: { back: '#7A3B78', front: '#FFFFFF', rim: '#7A3B78', gap: false },
    /** On charcoal or the night ground. */
    night: { back: '#D99AD6', front: '#FFFFFF', rim: 'none', gap: true },
    /** On the plum app icon. */
    tile: { back: '#4A2149', front: '#FFFFFF', rim: 'none', gap: true },
    /** Inside the couples room. */
    couples: { back: '#A8324A', front: '#FFFFFF', rim: '#A8324A', gap: false },
    /** One colour, dark. */
    ink: { back: '#2A1F29', front: 'none', rim: '#2A1F29', gap: true },
    /** One colour, light. */
    mono: { back: '#FFFFFF', front: 'none', rim: '#FFFFFF', gap: true },
  } satisfies Record<string, Colourway>,
  appIcon: { ground: '#7A3B78', colourway: 'tile', markScale: 0.66 },
  wordmarkType: { font: 'Geologica-SemiBold', tracking: 0.1 },
};
