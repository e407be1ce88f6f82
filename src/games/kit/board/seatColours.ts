import { assignColours } from '@/calls/session/media/assignColours';
import { useTheme } from '@/design/theme/ThemeContext';
import { GAME_COLOURS, speakingSlot } from '@/design/tokens/speakers';
import { toneForProfileId } from '@/design/tokens/tones';

type Seats = readonly (string | null)[];

/** A place in a list of colours for each seat; an empty one has none. */
export function seatSlots(ids: Seats, prefer: (id: string) => number, count: number): (number | null)[] {
  const people = [...new Set(ids.filter((id) => id !== null))];
  const slots = assignColours(
    people.map((id) => ({ id, preferred: prefer(id) })),
    count,
  );
  return ids.map((id) => (id === null ? null : (slots.get(id) ?? null)));
}

const slotOf = (userId: string) => speakingSlot(toneForProfileId(userId));

/** Each seat's colour for the whole game: that of the player's tone, as long as nobody before them has it. */
export function useSeatColours(players: Seats): (string | null)[] {
  const colours = GAME_COLOURS[useTheme().theme];
  return seatSlots(players, slotOf, colours.length).map((slot) => (slot === null ? null : (colours[slot] ?? null)));
}

/** The colour of somebody in voice: that of their seat, or of their tone when they only watch. */
export function useVoiceColours(players: Seats, seatColours: readonly (string | null)[]): (userId: string) => string {
  const colours = GAME_COLOURS[useTheme().theme];
  return (userId) => seatColours[players.indexOf(userId)] ?? colours[slotOf(userId) % colours.length] ?? '';
}
