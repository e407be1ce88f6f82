/*
 * Hands out one colour slot per person in a call and answers colours and speaking by id. The slots
 * live in state and are worked out again only when the list of ids changes, starting from the
 * earlier ones.
 */
import { useState } from 'react';
import { SPEAKING_COLOURS, speakingSlot } from '@/design/tokens/speakers';
import { toneForProfileId } from '@/design/tokens/tones';
import { assignColours } from '../session/media/assignColours';
import { SELF } from '../session/media/speakers';

type Speakers = {
  /** Of a user id, or of `SELF`. */
  colourOf: (id: string) => string;
  isSpeaking: (id: string) => boolean;
};

/** Gives everybody in a call a colour, which they keep while others come and go. */
export function useSpeakers(
  me: string | null | undefined,
  peers: readonly { userId: string }[],
  speaking: readonly string[],
): Speakers {
  const ids = [me ?? '', ...peers.map(({ userId }) => userId)];
  const [held, setHeld] = useState(() => ({ ids, slots: slotsFor(ids) }));
  let { slots } = held;
  // `ids` is a new array on each render, so the contents are compared, order included.
  if (ids.join() !== held.ids.join()) {
    slots = slotsFor(ids, slots);
    // Setting state while rendering makes React render again at once; the condition is false by
    // then, which ends it.
    setHeld({ ids, slots });
  }
  return {
    colourOf: (id) => SPEAKING_COLOURS[slots.get(id) ?? 0] ?? '',
    isSpeaking: (id) => speaking.includes(id),
  };
}

function slotsFor([me = '', ...others]: string[], previous?: ReadonlyMap<string, number>) {
  const preferredBy = (userId: string) => speakingSlot(toneForProfileId(userId));
  // The user's slot is kept under `SELF`, not under their own id, so their colour has to be asked
  // for by `SELF`.
  const everybody = [
    { id: SELF, preferred: me ? preferredBy(me) : 0 },
    ...others.map((id) => ({ id, preferred: preferredBy(id) })),
  ];
  return assignColours(everybody, SPEAKING_COLOURS.length, previous);
}
