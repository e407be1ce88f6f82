/*
 * Draws the screen on which a player picks the line that is a lie. It keeps no state: a press
 * reports the line's number through `onPick`, and the choice shows once it comes back as `picked`.
 * The same props decide whether the lines can be pressed at all.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { Press } from '@/design/motion/Press';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { FootNote } from '@/games/kit/trivia/verdicts';
import { cardLook } from '@/games/party/page/cards';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { from0To1 } from '@/within';
import type { TlNumber, TruthLine } from './tlRules';

type Props = {
  writer: GamePerson;
  title: string;
  lines: readonly TruthLine[];
  /**
   * Null leaves out the small hexagon that marks the user's own pick.
   */
  me: string | null;
  /**
   * Null until something is picked; until then no line is dimmed.
   */
  picked: TlNumber | null;
  /** Absent when the user can't guess now. */
  onPick?: (n: TlNumber) => void;
  /** Of the time that is over, from 0 to 1. */
  share: number;
  status: string;
};

export function TlGuess({ writer, title, lines, me, picked, onPick, share, status }: Props) {
  const t = useTrivia();
  // Rounded to a whole percent: a share of 0.25 makes the bar 25% wide. It fills up as time
  // passes, rather than running empty.
  const width = `${Math.round(100 * from0To1(share))}%` as const;
  return (
    <>
      <View style={styles.head}>
        <PlayerHex {...writer} me={me} w={48} h={54} size={18} />
        <View style={styles.grow}>
          <GText size={22} lh={28} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
            {title}
          </GText>
          <GText size={14} color={t.w(0.7)}>
            Which one is the lie?
          </GText>
        </View>
      </View>
      <View aria-hidden style={[styles.track, { backgroundColor: t.w(0.1) }]}>
        <View style={[styles.fill, { width, backgroundColor: t.acc }]} />
      </View>
      <View style={styles.lines}>
        {lines.map(({ n, body }, index) => {
          // Compared by the line's own number and not by its place, so the pick stays with its
          // line in whatever order `lines` comes. The place only goes to `Enter`. Once there is a
          // pick, the lines that aren't it are drawn fainter.
          const isPicked = picked === n;
          return (
            <Enter key={n} index={index}>
              <Press
                onPress={onPick && (() => onPick(n))}
                disabled={!onPick}
                popOn={isPicked}
                accessibilityRole="button"
                accessibilityLabel={isPicked ? `${body}, your pick` : `Pick “${body}” as the lie`}
                accessibilityState={{ selected: isPicked, disabled: !onPick }}
                style={[styles.line, cardLook(t, isPicked), picked !== null && !isPicked && styles.other]}
              >
                <View style={[styles.number, { backgroundColor: t.w(0.1) }]}>
                  <GText size={13} weight="700" allowFontScaling={false}>
                    {n}
                  </GText>
                </View>
                <GText size={16} lh={22} style={styles.grow}>
                  {body}
                </GText>
                {isPicked && me !== null && <PlayerHex userId={me} name="You" me={me} w={24} h={27} size={10} />}
              </Press>
            </Enter>
          );
        })}
      </View>
      <FootNote>{status}</FootNote>
    </>
  );
}

/**
 * In `grow`, `minWidth: 0` lets long text shrink and wrap beside the fixed hexagon or number
 * instead of pushing the row wider. `track` hides what overflows, so the square ends of `fill` are
 * cut to its round corners.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  grow: { flex: 1, minWidth: 0 },
  track: { height: 4, borderRadius: 2, overflow: 'hidden', marginVertical: 16 },
  fill: { height: '100%' },
  lines: { gap: 10 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 72, padding: 14, borderRadius: 20 },
  other: { opacity: 0.6 },
  number: { width: 28, height: 28, borderRadius: 9, alignItems: 'center', justifyContent: 'center' },
});
