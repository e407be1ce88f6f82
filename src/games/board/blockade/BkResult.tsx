/*
 * Shows how a game has ended: the heading, the final board, a row of figures and the ways on. It
 * decides nothing itself; the texts and the board come in ready, and the two buttons call back to
 * the owner.
 */
import { type ReactNode, use } from 'react';
import { StyleSheet, View } from 'react-native';
import { GStack } from '@/games/kit/look/GStack';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { pillText } from '@/games/kit/look/pillText';
import { StartPill } from '@/games/kit/trivia/triviaButtons';
import { StillTalking } from '@/games/kit/trivia/StillTalking';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { TriviaPage } from '@/games/kit/trivia/TriviaFrame';
import { PillButton } from '@/ui/parts/PillButton';

/**
 * `busy` and `error` concern going on to another game; Done can be pressed in either case.
 */
type Props = {
  kicker: string;
  title: string;
  sub: string;
  board: ReactNode;
  /**
   * Labels serve as keys and so have to differ from each other. With an empty list the row is left
   * out, margin included.
   */
  stats: readonly { label: string; value: string }[];
  /**
   * Seen only together with onAgain.
   */
  againLabel: string;
  /** Absent when there is no other game to go to. */
  onAgain?: () => void;
  onDone: () => void;
  busy: boolean;
  error: string | null;
};

/** How a game has ended. */
export function BkResult(props: Props) {
  // While `busy` is true the button for another game stays in sight but is disabled, so a second
  // press can't ask for the game twice.
  const { kicker, title, sub, board, stats, againLabel, onAgain, onDone, busy, error } = props;
  const t = useTrivia();
  // Scrolls at any text size, as the board, the figures and the buttons together may be higher
  // than a small window.
  return (
    <TriviaPage scroll>
      <GStack gap={6} top={14} bottom={18}>
        <GText size={11} ls={2} upper color={t.accT}>
          {kicker}
        </GText>
        <GText size={30} lh={36} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
          {title}
        </GText>
        <GText size={14} lh={20} color={t.w(0.7)}>
          {sub}
        </GText>
      </GStack>
      {board}
      {stats.length > 0 && (
        <View style={styles.stats}>
          {stats.map(({ label, value }) => (
            <View key={label} style={[styles.stat, { backgroundColor: t.w(0.06), borderColor: t.w(0.12) }]}>
              <GText size={12} color={t.w(0.6)}>
                {label}
              </GText>
              <GText size={16} weight="600">
                {value}
              </GText>
            </View>
          ))}
        </View>
      )}
      <GStack gap={12} foot>
        {use(StillTalking)}
        {error && <TriviaLine tone="error">{error}</TriviaLine>}
        {onAgain && <StartPill label={againLabel} disabled={busy} onPress={onAgain} />}
        <PillButton
          look={{ box: styles.done, text: pillText(15, '600'), ink: t.w(0.75) }}
          label="Done"
          onPress={onDone}
        />
      </GStack>
    </TriviaPage>
  );
}

/**
 * Each figure takes an equal share of the row, however long its value is.
 */
const styles = StyleSheet.create({
  stats: { flexDirection: 'row', gap: 10, marginTop: 18 },
  stat: { flex: 1, gap: 4, padding: 14, borderWidth: 1, borderRadius: 18 },
  done: { minHeight: 48 },
});
