/*
 * Shows a radio group with a card for each level that has a word, and reports a tap as a level
 * number. It keeps no choice of its own: the caller holds the level and passes it back, which is
 * what marks a card as picked.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { Press } from '@/design/motion/Press';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { cardLook } from '@/games/party/page/cards';
import { EndHead } from '@/games/party/page/EndHead';
import { DG_LEVELS } from './dgRules';

/**
 * Words are matched to DG_LEVELS by position, so their order decides which name and multiplier
 * each gets. `level` counts from 1: level 2 is words[1].
 */
type Props = { words: readonly string[]; level: number; onLevel: (level: number) => void };

/** The three words to choose from. */
export function DgPick({ words, level, onLevel }: Props) {
  const t = useTrivia();
  return (
    <>
      <EndHead kicker="You’re drawing" title="Pick one" />
      <GText size={15} color={t.w(0.7)} style={styles.hint}>
        Harder words score double.
      </GText>
      <View accessibilityRole="radiogroup" accessibilityLabel="Pick one" style={styles.words}>
        {DG_LEVELS.map(({ name, times }, index) => {
          const word = words[index];
          const isPicked = level === index + 1;
          // The list is empty until the words are read. A level without a word is left out, so the
          // heading and the hint may stand alone for a moment.
          if (word === undefined) return null;
          return (
            <Enter key={name} index={index}>
              <Press
                onPress={() => onLevel(index + 1)}
                popOn={isPicked}
                accessibilityRole="radio"
                accessibilityLabel={`${word}, ${name} ${times}`}
                accessibilityState={{ selected: isPicked }}
                aria-checked={isPicked}
                style={[styles.word, cardLook(t, isPicked)]}
              >
                <GText size={20} lh={26} weight="700" style={styles.grow}>
                  {word}
                </GText>
                <GText size={13} color={t.w(0.7)}>
                  {name} · {times}
                </GText>
              </Press>
            </Enter>
          );
        })}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  hint: { marginTop: -8 },
  words: { gap: 10, marginTop: 18 },
  word: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 72, padding: 16, borderRadius: 20 },
  grow: { flex: 1, minWidth: 0 },
});
