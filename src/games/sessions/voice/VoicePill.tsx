import { GMVoicePill } from '@/games/kit/gm/GMVoicePill';
import type { GameVoiceState } from '../model/gameVoice';

type NameOf = (userId: string) => string | null;
type Props = {
  voice: GameVoiceState;
  /** The strip below shows. */
  open: boolean;
  onPress: () => void;
  /** Null for whoever has no name here. */
  nameOf: NameOf;
};

export function VoicePill({ voice, open, onPress, nameOf }: Props) {
  const heard = voice.status === 'off' ? heardLine(voice.heard, nameOf) : null;
  const pill = { live: voice.status === 'live', count: voice.people.length, heard, open, onPress };
  return <GMVoicePill {...pill} />;
}

/** Who is in voice, while the user isn't. */
export function heardLine(ids: readonly string[], nameOf: NameOf): string | null {
  const [first] = ids;
  if (first === undefined) return null;
  const name = ids.length === 1 ? nameOf(first) : null;
  return name ? `${name} is in voice` : `${ids.length} in voice`;
}

/** What a press of the pill does: the first one joins, and the next ones open and close the strip once the user is in. */
export const voicePress =
  (voice: Pick<GameVoiceState, 'status' | 'join'>, setOpen: (next: (open: boolean) => boolean) => void) => () => {
    if (voice.status === 'live') return setOpen((open) => !open);
    if (voice.status === 'off') voice.join();
    setOpen(() => true);
  };
