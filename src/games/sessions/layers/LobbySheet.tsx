/*
 * Draws the opened lobby: heading and countdown, a grid of taken and free seats, notes, and the
 * buttons to go in, watch or mute. It decides nothing about the game. Whether a main button or a
 * note appears follows from its text being there, and the presses go back to the owner, who also
 * holds whether the sheet is open. The seats are worked out from the people and the seat count on
 * each render.
 */
import { StyleSheet, View } from 'react-native';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { useLargeText } from '@/games/kit/look/useLargeText';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { StartPill } from '@/games/kit/trivia/triviaButtons';
import { Sheet } from '@/ui/dev2/Sheet';
import { SheetScroll } from '@/ui/dev2/SheetScroll';
import { OverScreen } from '@/ui/parts/OverScreen';
import type { GamePerson } from '../model/gamePerson';
import { SoftPill, TimeRing } from './layerParts';

type Props = {
  open: boolean;
  kicker: string;
  title: string;
  sub: string;
  clock: string;
  /**
   * The share of the ring that is filled, from 0 to 1 as in the pill.
   */
  part: number;
  /**
   * Each of them is drawn, even beyond `MOST_SEATS`; only the free places are capped.
   */
  seated: readonly GamePerson[];
  /** How many the game has. */
  seats: number;
  me: string | null;
  /**
   * Only marks the first free seat as the user's. What the main button does is up to `onMain`.
   */
  mayJoin: boolean;
  /** Who hasn't looked yet. */
  unseen: string | null;
  /** What the large button says; without it there is none. */
  main: string | null;
  /**
   * Disables the main button, watching and muting, but not closing.
   */
  busy: boolean;
  /**
   * Stands right above the main button and is announced at once.
   */
  error: string | null;
  onMain: () => void;
  /**
   * In `LobbyLayer` this opens the game without joining it.
   */
  onWatch: () => void;
  onMute: () => void;
  /**
   * Given to both the overlay and the sheet, so either can close the lobby.
   */
  onClose: () => void;
};

/** The seats of a game that is about to start, and what can be done about it. */
export function LobbySheet({ open, kicker, title, sub, clock, part, unseen, main, busy, error, ...props }: Props) {
  // Stands before the early return, because React needs the same hooks on each render.
  const t = useTrivia();
  // A closed sheet draws nothing, so the owner can keep it in its tree all the time.
  if (!open) return null;
  return (
    <OverScreen label={title} fades={false} onClose={props.onClose}>
      <Sheet closeButton={false} closeLabel="Close the lobby" onClose={props.onClose}>
        <SheetScroll>
          <View style={styles.sheet}>
            <View style={styles.head}>
              <View style={styles.words}>
                <GText size={11} ls={1.4} upper color={t.accT}>
                  {kicker}
                </GText>
                <GText size={26} lh={32} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
                  {title}
                </GText>
                <GText size={13} color={t.w(0.7)}>
                  {sub}
                </GText>
              </View>
              <View accessible role="group" accessibilityLabel={`Starts in ${clock}`}>
                <TimeRing size={64} thick={5} part={part} track={t.w(0.14)} fill={t.acc}>
                  <GText size={15} weight="600" tabular allowFontScaling={false}>
                    {clock}
                  </GText>
                </TimeRing>
              </View>
            </View>
            <Seats {...props} />
            {unseen && (
              <View style={[styles.soft, { backgroundColor: t.w(0.06) }]}>
                <GText size={13} lh={18} color={t.w(0.75)}>
                  {unseen}
                </GText>
              </View>
            )}
            {error && (
              <GText size={13} lh={18} color={t.danger} accessibilityLiveRegion="assertive">
                {error}
              </GText>
            )}
            {main && <StartPill label={main} disabled={busy} onPress={props.onMain} />}
            <View style={styles.last}>
              <View style={styles.half}>
                <SoftPill label="Watch only" disabled={busy} onPress={props.onWatch} />
              </View>
              <View style={styles.half}>
                <SoftPill label="Mute this game" disabled={busy} onPress={props.onMute} />
              </View>
            </View>
          </View>
        </SheetScroll>
      </Sheet>
    </OverScreen>
  );
}

/**
 * Limits how many places are drawn, not how many can play. With 20 seats and 3 people, 9 free
 * places show.
 */
const MOST_SEATS = 12;

function Seats({ seated, seats, me, mayJoin }: Pick<Props, 'seated' | 'seats' | 'me' | 'mayJoin'>) {
  const { acc, w } = useTrivia();
  const lines = useRoomyLine();
  // Six to a row, or four with large text, where names need more width: 16.67% or 25% each.
  const cell = [styles.cell, { width: `${100 / (useLargeText() ? 4 : 6)}%` as const }];
  // With 8 seats and 3 people this gives 5. With 14 people in 20 seats it would be 12 - 14 = -2,
  // which is raised to 0.
  const free = Math.max(0, Math.min(seats, MOST_SEATS) - seated.length);
  return (
    <View style={styles.seats}>
      {seated.map(({ userId, name }) => {
        // Used for both the text and the label; the hexagon still gets the real name.
        const shown = userId === me ? 'You' : name;
        return (
          <View key={userId} accessible role="group" accessibilityLabel={shown} style={cell}>
            <PlayerHex userId={userId} name={name} me={me} w={38} h={43} size={14} />
            <GText size={10.5} lh={13} center color={w(0.8)} numberOfLines={lines} style={styles.name}>
              {shown}
            </GText>
          </View>
        );
      })}
      {Array.from({ length: free }, (_, at) => {
        // Only one place asks 'You?', and only of somebody who can still join. Free places are
        // alike, so their position will do as a key.
        const isYours = at === 0 && mayJoin;
        return (
          <View key={at} style={cell}>
            <View style={[styles.free, { borderColor: isYours ? acc : w(0.25) }]}>
              {isYours && (
                <GText size={10} weight="600" allowFontScaling={false}>
                  You?
                </GText>
              )}
            </View>
            <GText size={10.5} lh={13} center color={w(0.6)}>
              open
            </GText>
          </View>
        );
      })}
    </View>
  );
}

/**
 * Cells have a gap between rows only, as a gap between columns would push the last of a full row
 * onto the next. Free places measure 38 by 43 like the players' hexagons. The two halves stand
 * side by side from 130 + 10 + 130 = 270 up and wrap below that.
 */
const styles = StyleSheet.create({
  sheet: { gap: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  words: { flex: 1, minWidth: 0, gap: 4 },
  seats: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 },
  cell: { alignItems: 'center', gap: 5, paddingHorizontal: 2 },
  name: { maxWidth: '100%' },
  free: {
    width: 38,
    height: 43,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderRadius: 19,
    alignItems: 'center',
    justifyContent: 'center',
  },
  soft: { padding: 12, borderRadius: 16 },
  last: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  half: { flexGrow: 1, flexBasis: 130 },
});
