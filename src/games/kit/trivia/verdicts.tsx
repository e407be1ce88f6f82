/*
 * Shows the short messages around a trivia answer: a quiet note, a toast with the verdict, and the
 * countdown to what comes next. All of them take their colours from the trivia theme and hold no
 * state of their own, so what they show follows from their props. The note and the countdown are
 * polite live regions, while the toast hands its words to useSpoken.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { rgba } from '@/design/tokens/dev2Shades';
import { DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import { useSpoken } from '../look/useSpoken';
import { countdownWords } from './countdown';

/** A quiet line at the bottom of its column. */
export function FootNote({ children }: { children: ReactNode }) {
  return (
    <View style={styles.note}>
      <GText size={13} center color={useTrivia().w(0.7)} aria-live="polite">
        {children}
      </GText>
    </View>
  );
}

/** "late" when the clock ran out. */
export type Verdict = 'right' | 'wrong' | 'late';

/** Says how the user's answer went. */
export function RevealToast({ verdict }: { verdict: Verdict }) {
  const t = useTrivia();
  const looks = {
    right: { words: 'Correct! +1', ground: t.right, ink: t.rightInk },
    wrong: { words: 'Not quite', ground: t.danger, ink: DEV2_TRIVIA.ink },
    late: { words: 'Time’s up', ground: t.w(0.18), ink: t.ink },
  };
  // Looks has one entry for each Verdict, so this lookup finds one for every value of the type. A
  // new verdict needs its own entry above.
  const { words, ground, ink } = looks[verdict];
  useSpoken(words);
  return (
    <Enter style={styles.toast}>
      <View style={[styles.pill, { backgroundColor: ground, boxShadow: `0px 12px 30px ${rgba(t.shade, 0.35)}` }]}>
        <GText size={22} lh={27} weight="700" color={ink}>
          {words}
        </GText>
      </View>
    </Enter>
  );
}

type NextProps = {
  /** Null while nothing is counted. */
  second: number | null;
  /** The results come next. */
  last: boolean;
};

export function NextCountdown({ second, last }: NextProps) {
  const { w, accT } = useTrivia();
  // This comes after useTrivia, so the hook runs on every render, counting or not. With null
  // nothing is drawn, and no height is kept free either.
  if (second === null) return null;
  const words = countdownWords(second, last);
  // Splits the words after their last space, so that the figure alone gets the accent. "Next in 3"
  // has its last space at 7, so figure is 8 and the parts are "Next in " and "3". Words without a
  // space give -1 + 1 = 0, and all of them count as the figure. The label on the outer text keeps
  // the sentence whole.
  const figure = words.lastIndexOf(' ') + 1;
  return (
    <GText
      size={13}
      center
      color={w(0.7)}
      role="group"
      accessibilityLabel={words}
      aria-live="polite"
      style={styles.next}
    >
      {words.slice(0, figure)}
      <GText size={13} weight="700" tabular color={accT}>
        {words.slice(figure)}
      </GText>
    </GText>
  );
}

/**
 * The toast lets touches through to whatever lies under it.
 */
const styles = StyleSheet.create({
  note: { flexGrow: 1, justifyContent: 'flex-end', minHeight: 44, paddingTop: 12 },
  toast: { alignItems: 'center', pointerEvents: 'none' },
  pill: { paddingHorizontal: 26, paddingVertical: 14, borderRadius: 999 },
  next: { minHeight: 22 },
});
