/*
 * Draws the answers to a question as a radio group, one row to an answer. The state a row is given
 * settles how it appears: lookOf turns it into colours, useAnswerFeedback into movement and saidOf
 * into the words for a screen reader. A row keeps no choice of its own; a press only calls
 * onPress, and any new state has to come from the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { useAnswerFeedback } from '@/design/motion/pops';
import { Press } from '@/design/motion/Press';
import { rgba } from '@/design/tokens/dev2Shades';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import type { TriviaTheme } from '../look/triviaTheme';
import { PlayerHex } from './PlayerHex';

/**
 * Looked up by a row's index, so there are letters for 0 to 3 only.
 */
export const LETTERS = ['A', 'B', 'C', 'D'] as const;

/** "mine" is the user's pick before the answer is known; "faded" is neither right nor picked. */
export type AnswerState = 'idle' | 'mine' | 'right' | 'wrong' | 'faded';

type Props = {
  /** Its place among the answers, from 0. */
  index: number;
  label: string;
  state: AnswerState;
  /**
   * Without it the row is disabled, both for a press and in what a screen reader is told.
   */
  onPress?: () => void;
  /** Who has picked it. */
  pickers?: readonly GamePerson[];
  /**
   * The user's own id; the picker who has it is read out as "you".
   */
  me?: string | null;
  /** Whether it pops or shakes when the answer is known. */
  animate?: boolean;
};

/**
 * Gives the rows, which are radios, the group they belong to, named by the question.
 */
export const Answers = ({ question, children }: { question: string; children: ReactNode }) => (
  <View accessibilityRole="radiogroup" accessibilityLabel={question} style={{ gap: 10 }}>
    {children}
  </View>
);

/** How many of those who picked an answer show. */
const SHOWN = 5;

/**
 * Only the first five pickers are drawn, but saidOf gets the whole list and names each of them.
 * The drawn ones are hidden from screen readers, so nobody is read out twice.
 */
export function AnswerRow({ index, label, state, onPress, pickers = [], me = null, animate = true }: Props) {
  const t = useTrivia();
  const { ground, box, ink } = lookOf(state, t);
  // The hook has to run on each render, so a row that should keep still passes 'idle' instead of
  // skipping it.
  const feedback = useAnswerFeedback(animate && (state === 'right' || state === 'wrong') ? state : 'idle');
  const isPicked = state === 'mine' || state === 'wrong';
  // The scale of a picked row sits on an outer view of its own. On one view, a transform from the
  // feedback would replace it whole, as styles do not merge transforms.
  return (
    <View style={state === 'mine' && styles.mine}>
      <Animated.View style={feedback}>
        <Press
          onPress={onPress}
          disabled={!onPress}
          accessibilityRole="radio"
          accessibilityLabel={saidOf({ index, label, state, pickers, me })}
          accessibilityState={{ selected: isPicked, disabled: !onPress }}
          aria-checked={isPicked}
          style={[styles.row, ground, state === 'faded' && styles.faded]}
        >
          <View style={[styles.letter, { backgroundColor: box }]}>
            <GText size={13} weight="700" color={ink} allowFontScaling={false}>
              {LETTERS[index]}
            </GText>
          </View>
          <GText size={16} weight="500" style={styles.label}>
            {label}
          </GText>
          {pickers.length > 0 && (
            <View aria-hidden style={styles.pickers}>
              {pickers.slice(0, SHOWN).map((person) => (
                <View key={person.userId} style={styles.picker}>
                  <PlayerHex {...person} me={me} w={22} h={25} size={10} />
                </View>
              ))}
            </View>
          )}
        </Press>
      </Animated.View>
    </View>
  );
}

type Look = { ground: ViewStyle; box: string; ink: string };

/**
 * Gives the row's ground, the box behind its letter and the ink of that letter, all from the
 * theme.
 */
function lookOf(state: AnswerState, t: TriviaTheme): Look {
  const edged = (backgroundColor: string, borderColor: string) => ({ backgroundColor, borderColor, borderWidth: 1.5 });
  switch (state) {
    case 'right':
      return { ground: edged(rgba(t.right, 0.18), t.right), box: t.right, ink: t.rightInk };
    case 'wrong':
      return { ground: edged(rgba(t.wrongWash, 0.16), t.wrong), box: t.wrong, ink: t.wrongInk };
    case 'mine':
      return { ground: edged(t.soft, t.acc), box: t.acc, ink: t.onAccent };
    default:
      // Both idle and faded end here; the row's own style dims a faded one. The width of 1 comes
      // after the spread, so it wins over the 1.5 from edged.
      return { ground: { ...edged(t.w(0.06), t.w(0.12)), borderWidth: 1 }, box: t.w(0.1), ink: t.ink };
  }
}

/**
 * States without words, idle and faded, add nothing to what is said.
 */
const WORDS: { [State in AnswerState]?: string } = {
  right: 'Right answer',
  wrong: 'Picked, not right',
  mine: 'Your answer',
};

type Said = Pick<Props, 'index' | 'label' | 'state' | 'me'> & { pickers: readonly GamePerson[] };

/**
 * Index 1 with the label "Paris", the state 'wrong' and the pickers me and Noor gives "B. Paris.
 * Picked, not right. Picked by you, Noor".
 */
function saidOf({ index, label, state, pickers, me }: Said): string {
  const names = pickers.map(({ userId, name }) => (userId === me ? 'you' : name)).join(', ');
  // The filter drops what is missing, such as the pickers' part when nobody has picked, so no
  // stray stops are left between the parts.
  return [LETTERS[index], label, WORDS[state], names && `Picked by ${names}`].filter(Boolean).join('. ');
}

/**
 * Each picker is pulled 4 to the left over the one before; the padding of 4 on their row makes up
 * for the first one's pull.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 60, padding: 12, borderRadius: 18 },
  mine: { transform: [{ scale: 0.98 }] }, // as if it were still held down
  faded: { opacity: 0.45 },
  letter: { width: 32, height: 32, borderRadius: 11, alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
  label: { flex: 1, minWidth: 0 },
  pickers: { flexDirection: 'row', paddingLeft: 4 },
  picker: { marginLeft: -4 },
});
