/*
 * Shows the two sides as large cards with a status line below. It keeps no state of its own: the
 * chosen side comes in, a press goes out through the callback, and the cards change when the
 * parent passes the new side back. Without the callback both cards stop responding, but the chosen
 * one stays reachable for keyboard users.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { Press } from '@/design/motion/Press';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { useSpoken } from '@/games/kit/look/useSpoken';
import { cardLook } from '@/games/party/page/cards';
import { eitherOf } from './wrQuestions';
import type { WrSide } from './wrRules';

type Props = {
  a: string;
  b: string;
  /**
   * Null before a choice. Side 0 is falsy, so compare with null and don't test for truth.
   */
  picked: WrSide | null;
  /** Absent when the user can't pick now. */
  onPick?: (side: WrSide) => void;
  /**
   * Read out politely whenever it changes, so a change here is also heard.
   */
  status: string;
};

export function WrChoose({ a, b, picked, onPick, status }: Props) {
  const t = useTrivia();
  // The same sentence is spoken and names the group of cards, so both say the two sides in one go.
  const question = eitherOf(a, b);
  useSpoken(question); // the title says how it begins
  return (
    <>
      <GText size={26} lh={32} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
        Would you rather…
      </GText>
      <View role="group" accessibilityLabel={question} style={styles.cards}>
        {[a, b].map((text, index) => {
          // The index is a plain number to TypeScript, and this narrows it to a WrSide. The first
          // card is side 0 and carries the letter A.
          const side: WrSide = index === 0 ? 0 : 1;
          // False for both cards while nothing is picked. The dimming below therefore checks for
          // null as well, or both would fade before the first tap.
          const isPicked = picked === side;
          return (
            <Enter key={side} index={index} style={styles.grow}>
              <Press
                onPress={onPick && (() => onPick(side))}
                disabled={!onPick && !isPicked} // or whoever goes by keys would be led away from it
                popOn={isPicked}
                accessibilityRole="button"
                accessibilityLabel={isPicked ? `${text}, your pick` : `Pick ${text}`}
                accessibilityState={{ selected: isPicked, disabled: !onPick }}
                style={[styles.card, cardLook(t, isPicked), picked !== null && !isPicked && styles.other]}
              >
                <GText size={13} weight="700" color={isPicked ? t.accT : t.w(0.55)}>
                  {side === 0 ? 'A' : 'B'}
                </GText>
                <GText size={26} lh={33} weight="600" maxFontSizeMultiplier={1.3}>
                  {text}
                </GText>
              </Press>
            </Enter>
          );
        })}
      </View>
      <GText size={14} lh={20} center color={t.w(0.75)} aria-live="polite" style={styles.status}>
        {status}
      </GText>
    </>
  );
}

/**
 * The status keeps room for two lines of 20 at normal text size, so the cards don't jump when a
 * list of names wraps. Both cards grow equally to fill what is left of the page.
 */
const styles = StyleSheet.create({
  cards: { flexGrow: 1, gap: 12, marginTop: 16 },
  grow: { flexGrow: 1 },
  card: { flexGrow: 1, minHeight: 170, justifyContent: 'space-between', gap: 16, padding: 20, borderRadius: 26 },
  other: { opacity: 0.5 },
  status: { marginTop: 14, minHeight: 40 },
});
