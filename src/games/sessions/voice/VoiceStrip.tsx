/*
 * Turns the state of a game's voice into the props of GMVoiceStrip, with the user put first among
 * the people.
 */
import { GMVoiceStrip } from '@/games/kit/gm/GMVoiceStrip';
import { type GameVoiceState, micOpen } from '../model/gameVoice';

type Props = {
  voice: GameVoiceState;
  me: string | null;
  nameOf: (userId: string) => string | null;
  open: boolean;
  onClose: () => void;
  /** Without margins at the sides. */
  bare?: boolean;
};

/** Who is in voice, and the user's microphone. Once voice is off, only what there is to say about that. */
export function VoiceStrip({ voice, me, nameOf, open, onClose, bare = false }: Props) {
  const { status, line, settings, talking } = voice;
  const isOff = status === 'off';
  // Once voice is off, `open` no longer counts: a line shows the strip, and no line hides it.
  if (isOff ? !line : !open) return null;
  const isLive = status === 'live';
  const micOn = isLive && micOpen(voice.mic);
  // While the user is still joining, the strip holds them alone, or nobody when `me` is null.
  const ids = isLive ? voice.people : isOff || !me ? [] : [me];
  // With c as `me`, [a, b, c] becomes [c, a, b]; the others keep their order.
  const people = [...ids.filter((id) => id === me), ...ids.filter((id) => id !== me)].map((userId) => ({
    userId,
    name: nameOf(userId) ?? (userId === me ? 'You' : 'Someone'),
    you: userId === me,
    talking: talking.includes(userId),
    muted: userId === me && !micOn,
  }));
  return (
    <GMVoiceStrip
      people={people}
      micOn={micOn}
      joining={!isLive}
      line={line}
      onMic={() => voice.gesture({ type: 'toggle' })}
      onLeave={() => {
        voice.leave();
        onClose();
      }}
      onSettings={settings ? voice.openSettings : undefined}
      bare={bare}
      hidden={isOff}
    />
  );
}
