const BANNER_MS = 15_000;
/** The shortest time between two pushes about what is watched. */
export const TELL_EVERY_MS = 600_000;

/** Says that somebody has started something in the user's room for two. */
export type WatchBanner = {
  roomId: string;
  name: string;
  title: string;
  /** Of the item. */
  key: string;
  until: number;
};

export type BannerAction =
  | { kind: 'load'; roomId: string; name: string; title: string | null; key: string }
  | { kind: 'pause'; roomId: string }
  | { kind: 'tick' | 'dismiss' };

type Context = {
  now: number;
  /** The room whose Watch is on the screen. */
  watchOpen: string | null;
  dark: boolean;
  /** Keys of items that the user doesn't want to hear of again. */
  dismissed: ReadonlySet<string>;
};

export function nextBanner(banner: WatchBanner | null, action: BannerAction, context: Context): WatchBanner | null {
  const { now, watchOpen, dark, dismissed } = context;
  switch (action.kind) {
    case 'dismiss':
      return null;
    case 'tick':
      return banner && now >= banner.until ? null : banner;
    case 'pause':
      return banner?.roomId === action.roomId ? null : banner;
    case 'load': {
      const { roomId, name, title, key } = action;
      if (watchOpen === roomId || dark || dismissed.has(key)) return banner;
      return { roomId, name, title: title || 'a video', key, until: now + BANNER_MS };
    }
  }
}

export const bannerLine = ({ name, title }: WatchBanner): string => `${name} is watching ${title}. Join them`;

/** When the others were last told what is watched here, and how many phones that reached. */
export type Tell = { key: string; at: number; sent: number };

/** Whether the others should get a push: they aren't here, and had none lately, whatever it was about. */
export function shouldTell(input: {
  together: boolean;
  partnerHere: boolean;
  last: Tell | null;
  now: number;
}): boolean {
  const { together, partnerHere, last, now } = input;
  return together && !partnerHere && !(last && now - last.at < TELL_EVERY_MS);
}
