import { DEV2_TONES } from '@/design/tokens/dev2Colours';
import { toneForProfileId } from '@/design/tokens/tones';
import { initialOf as letterOf } from '@/design/type/initial';
import type { HexColours, TriviaTheme } from './triviaTheme';

type Look = Pick<TriviaTheme, 'you' | 'partner' | 'mode' | 'light'>;

/** What a player's hexagon is drawn in. Without an id it is nobody's. */
export function hexOf(look: Look, userId: string | null | undefined, me: string | null | undefined): HexColours {
  if (userId && userId === me) return look.you;
  if (look.mode === 'couple') return look.partner;
  return DEV2_TONES[look.light ? 'light' : 'dark'][userId ? toneForProfileId(userId) : 'neutral'];
}

/** The letter in a player's hexagon. */
export const initialOf = (name: string): string => letterOf(name) || '?';
