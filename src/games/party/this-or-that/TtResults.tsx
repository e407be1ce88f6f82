/*
 * Shows how a game of this or that ended: the share of matches as a ring, then the pairs on which
 * people split. The numbers arrive ready in summary, and nothing is worked out here beyond what to
 * show and what to leave out. A game that broke off has its own heading, and may have no ring at
 * all.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { SectionLabel } from '@/games/kit/trivia/setupHeads';
import { SecondaryPill, StartPill, TopRow } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { cardLook } from '@/games/party/page/cards';
import { EndHead, UntilRead } from '@/games/party/page/EndHead';
import { PartyPage } from '@/games/party/page/PartyPage';
import { QuietPill } from '@/games/party/page/QuietPill';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import type { brokenOff } from '@/games/sessions/model/gameLines';
import { SyncRing } from './SyncRing';
import { type resultsOf, TT_ROUNDS } from './ttRules';

type Props = Pick<ControllerProps['thisorthat'], 'onBack' | 'onTalk' | 'onAgain' | 'againLabel' | 'busy' | 'error'> & {
  /**
   * Taken from what brokenOff returns, so the type follows the function. When it holds nothing,
   * the game ran to its end.
   */
  broken: ReturnType<typeof brokenOff>;
  summary: ReturnType<typeof resultsOf>;
  /**
   * Goes to UntilRead, which wraps the ring and the splits, since both rest on the picks.
   */
  isRead: boolean;
};

export function TtResults({ broken, summary, isRead, onBack, onTalk, onAgain, againLabel, busy, error }: Props) {
  const t = useTrivia();
  const { matched, rounds, sync, splits } = summary;
  // Talking is offered only if there is a split to talk about. While a new game starts, the again
  // pill keeps its place but changes its label and loses its press.
  const foot = (
    <>
      {error && <TriviaLine tone="error">{error}</TriviaLine>}
      {splits.length > 0 && <StartPill label="Talk about the splits" onPress={onTalk} />}
      {onAgain && (
        <SecondaryPill label={busy ? 'Starting…' : (againLabel ?? 'Play again')} onPress={busy ? undefined : onAgain} />
      )}
      <QuietPill label="Back to games" onPress={onBack} />
    </>
  );
  // The heading of a broken game stands outside UntilRead, so it doesn't depend on the picks. The
  // ring is left out only when the game broke off before any round counted. With no rounds in a
  // game that did end, the total falls back to TT_ROUNDS. In the rows, mine is tested against null
  // because 0 is a side: with Tea and Coffee, 1 reads "You: coffee".
  return (
    <PartyPage top={<TopRow onBack={onBack} where="" edge />} foot={foot}>
      {broken && <EndHead {...broken} center />}
      <UntilRead isRead={isRead}>
        {(!broken || rounds > 0) && (
          <View style={styles.head}>
            <SyncRing pct={sync} />
            <GText size={24} lh={30} weight="700" center accessibilityRole="header">
              {matched} of {rounds || TT_ROUNDS} matched
            </GText>
          </View>
        )}
        {splits.length > 0 && (
          <>
            <SectionLabel label="Where you split" />
            <View style={styles.rows}>
              {splits.map(({ round, pair, mine }, index) => (
                <Enter key={round} index={index} style={[styles.row, cardLook(t)]}>
                  <GText size={15} lh={20} weight="600" style={styles.line}>
                    {pair[0]} or {pair[1].toLowerCase()}
                  </GText>
                  {mine !== null && (
                    <GText size={13} color={t.w(0.65)} style={styles.mine}>
                      You: {pair[mine].toLowerCase()}
                    </GText>
                  )}
                </Enter>
              ))}
            </View>
          </>
        )}
      </UntilRead>
    </PartyPage>
  );
}

/**
 * Rows may wrap and both texts may shrink, so a long pair puts the user's own pick on a second
 * line, with a gap of only 2.
 */
const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: 14 },
  rows: { gap: 8 },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
    rowGap: 2,
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderRadius: 18,
  },
  line: { flexShrink: 1 },
  mine: { flexShrink: 1 },
});
