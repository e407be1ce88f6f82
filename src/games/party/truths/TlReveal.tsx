/*
 * Draws what a round comes to: a heading, a card for each line marked as lie or true, the writer's
 * points and what comes next. It holds no state and works nothing out about the game; its caller
 * passes the finished sentences, the lie flags and the points. The order of `lines` is the order
 * on the page, and the index handed to Enter follows it.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { rgba } from '@/design/tokens/dev2Shades';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { cardLook } from '@/games/party/page/cards';
import { NextLine, RevealHead } from '@/games/party/page/reveal';
import type { TlNumber } from './tlRules';

/**
 * `n` is also the React key, so it must not repeat within one reveal. A null `who` leaves out the
 * second row of text, which pickersLine asks for when a true line was picked by nobody.
 */
type Line = { n: TlNumber; body: string; isLie: boolean; /** Who picked it. */ who: string | null };

type Props = {
  head: string;
  lines: readonly Line[];
  /**
   * Stands beside `plus` in one box, so both must come from the same turn. A writer who fooled
   * nobody still gets a "+0".
   */
  scoreLine: string;
  /** What the writer gets. */
  plus: number;
  next: string;
};

export function TlReveal({ head, lines, scoreLine, plus, next }: Props) {
  const t = useTrivia();
  return (
    <>
      <RevealHead style={styles.head}>{head}</RevealHead>
      <View style={styles.lines}>
        {lines.map(({ n, body, isLie, who }, index) => {
          // The lie gets a stronger fill and border than the true lines, 0.16 and 0.7 against 0.12
          // and 0.3, so it stands out by more than its hue.
          const colour = isLie ? t.wrong : t.right;
          return (
            <Enter key={n} index={index}>
              <View
                accessible
                role="group"
                accessibilityLabel={`${isLie ? 'Lie' : 'True'}: ${body}${who ? `. ${who}` : ''}`}
                style={[
                  styles.line,
                  { backgroundColor: rgba(colour, isLie ? 0.16 : 0.12), borderColor: rgba(colour, isLie ? 0.7 : 0.3) },
                ]}
              >
                <View style={[styles.tag, { backgroundColor: colour }]}>
                  <GText size={11} weight="700" color={isLie ? t.wrongInk : t.rightInk}>
                    {isLie ? 'LIE' : 'TRUE'}
                  </GText>
                </View>
                <View style={styles.words}>
                  <GText size={16} lh={22}>
                    {body}
                  </GText>
                  {who !== null && (
                    <GText size={13} lh={18} color={t.w(0.7)}>
                      {who}
                    </GText>
                  )}
                </View>
              </View>
            </Enter>
          );
        })}
      </View>
      <View style={[styles.score, cardLook(t)]}>
        <GText size={15} lh={20} style={styles.words}>
          {scoreLine}
        </GText>
        <GText size={24} weight="700" tabular color={t.accT}>
          +{plus}
        </GText>
      </View>
      <NextLine>{next}</NextLine>
    </>
  );
}

const styles = StyleSheet.create({
  head: { marginBottom: 16 },
  lines: { gap: 10 },
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, padding: 14, borderWidth: 1, borderRadius: 20 },
  tag: { marginTop: 1, paddingHorizontal: 8, paddingVertical: 3, borderRadius: 8 },
  words: { flex: 1, minWidth: 0, gap: 4 },
  score: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 14, padding: 16, borderRadius: 20 },
});
