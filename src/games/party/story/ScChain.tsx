/*
 * Draws a story chain as a column of people joined by short bars, with a heading above and an
 * optional nudge below. It keeps no state: the caller supplies finished texts and a state for each
 * row, and that state decides the tick, the weight, the fading and the colour of the bar. Taps go
 * straight back through the callbacks.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { RoundButton } from '@/games/kit/trivia/triviaButtons';
import { PartyPage } from '@/games/party/page/PartyPage';
import { QuietPill } from '@/games/party/page/QuietPill';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import type { ScRow } from './scRules';

type Props = {
  head: string;
  sub: string;
  /**
   * Drawn in the order given and keyed by position, so the same person may stand in several rows.
   */
  rows: readonly (ScRow & { person: GamePerson })[];
  me: string | null;
  onBack: () => void;
  /** What the nudge is called; null when there is nobody to nudge. */
  nudge: string | null;
  /** Absent when it has been done. */
  onNudge?: () => void;
  /**
   * Stands at the other end of the line with the back button; `strip` goes below both.
   */
  right: ReactNode;
  strip: ReactNode;
};

/** Later rows come in together. */
const STAGGERED = 8;

export function ScChain({ head, sub, rows, me, onBack, nudge, onNudge, right, strip }: Props) {
  const t = useTrivia();
  const top = (
    <View style={styles.top}>
      <View style={styles.head}>
        <RoundButton glyph="‹" label="Back" size={36} edge onPress={onBack} />
        {right}
      </View>
      {strip}
    </View>
  );
  // Null leaves the foot empty, while a missing `onNudge` keeps the pill in sight but disabled.
  const foot = nudge !== null && <QuietPill label={nudge} onPress={onNudge} disabled={!onNudge} />;
  // The bar above a row takes that row's own state, so it is coloured once the lower of the two is
  // done. A done row shows the tick in place of its `aside`, which a screen reader still gets in
  // the label.
  return (
    <PartyPage top={top} foot={foot}>
      <GText size={30} lh={36} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
        {head}
      </GText>
      <GText size={14} lh={20} color={t.w(0.7)} aria-live="polite" style={styles.sub}>
        {sub}
      </GText>
      {rows.map(({ person, state, line, aside }, index) => (
        <Enter key={index} index={Math.min(index, STAGGERED)}>
          {index > 0 && (
            <View style={[styles.link, { backgroundColor: state === 'done' ? t.acc : t.w(0.15) }]} aria-hidden />
          )}
          <View
            accessible
            role="group"
            accessibilityLabel={aside ? `${line}, ${aside}` : line}
            style={[styles.row, (state === 'next' || state === 'last') && styles.later]}
          >
            <PlayerHex {...person} me={me} w={36} h={41} size={14} />
            <GText size={15} lh={20} weight={state === 'writing' ? '700' : '400'} style={styles.line}>
              {line}
            </GText>
            {state === 'done' ? (
              <GText size={15} weight="700" color={t.rightT}>
                ✓
              </GText>
            ) : (
              aside && (
                <GText size={13} color={t.w(0.65)}>
                  {aside}
                </GText>
              )
            )}
          </View>
        </Enter>
      ))}
    </PartyPage>
  );
}

/**
 * The bar's left margin puts it under the middle of the hexagons: half of 36 is 18, less half the
 * bar's width of 2 makes 17.
 */
const styles = StyleSheet.create({
  top: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12, minHeight: 40 },
  sub: { marginTop: 6, marginBottom: 20 },
  link: { width: 2, height: 12, marginLeft: 17, marginVertical: 2, borderRadius: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  later: { opacity: 0.5 },
  line: { flex: 1, minWidth: 0 },
});
