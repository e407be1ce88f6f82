/*
 * Lays out the page of the one who draws: the word and the time bar, the board, the inks with undo
 * and clear, and the latest guesses. It keeps no game state: ink, feed and time come in as props,
 * and what the user does goes out through the callbacks. Strokes come as a store that Board
 * follows, so a new line needs no new render here. What isn't used here, such as clock, right and
 * strip, goes on to DgPage.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { DEV2_DRAW } from '@/design/tokens/gameColours';
import { GText } from '@/games/kit/look/GText';
import type { Leaving } from '@/games/party/page/useWayOut';
import { useTrivia } from '@/games/kit/look/gameLook';
import { RoundButton } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { from0To1 } from '@/within';
import { Board, type Strokes } from './Board';
import { DgPage } from './DgPage';
import { DG_INK_COUNT, type Point } from './dgRules';
import type { DgFeedLine } from './feedLines';
import { useFittingLine } from '@/platform/screen/fittingLine';
import { ownColours } from '@/platform/screen/ownColours';

type Props = Leaving & {
  word: string;
  clock: string;
  /** Of the time that is left, from 0 to 1. */
  frac: number;
  strokes: Strokes;
  ink: number;
  /**
   * Gets a number counted from 1, as ink is, and not the place in DEV2_DRAW.inks.
   */
  onInk: (ink: number) => void;
  /**
   * Required here, though Board can do without it: handing it on is what turns the drawing gesture
   * on.
   */
  onStroke: (points: readonly Point[], width: number, height: number) => void;
  /** Absent on an empty board. */
  onUndo?: () => void;
  onClear?: () => void;
  /**
   * The newest has to come last, as only the last four are shown. A 'right' line shows its text
   * without who.
   */
  feed: readonly DgFeedLine[];
  status: string | null;
  right: ReactNode;
  strip: ReactNode;
};

export function DgDraw({ word, frac, strokes, ink, onInk, onStroke, onUndo, onClear, feed, status, ...page }: Props) {
  const t = useTrivia();
  // In whole percent, so 0.256 of the time gives '26%'. The const assertion keeps the type a
  // number followed by a percent sign, which a width style takes; a plain string would not compile
  // there.
  const width = `${Math.round(100 * from0To1(frac))}%` as const;
  // At 349 wide an ink takes 32 with a swatch of 20 inside, from 350 on it takes 40 with one of
  // 28.
  const inkSize = useWindowDimensions().width < 350 ? 32 : 40; // or the last would lie under the buttons
  const fitting = useFittingLine(); // nobody can draw half a word
  const head = (
    <GText size={22} lh={28} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25} {...fitting}>
      {word}
    </GText>
  );
  return (
    <DgPage head={head} {...page}>
      <View aria-hidden style={[styles.track, { backgroundColor: t.w(0.1) }]}>
        <View style={[styles.fill, { width, backgroundColor: t.acc }]} />
      </View>
      <Board strokes={strokes} height={400} ink={ink} onStroke={onStroke} label={`Drawing board for ${word}`} />
      <View style={styles.tools}>
        <View accessibilityRole="radiogroup" accessibilityLabel="Ink" style={styles.inks}>
          {DEV2_DRAW.inks.map((colour, index) => {
            // Ink 1 is the colour at index 0, the same shift that inkOf in Board undoes when it
            // draws.
            const isPicked = ink === index + 1;
            return (
              <Press
                key={colour}
                onPress={() => onInk(index + 1)}
                accessibilityRole="radio"
                accessibilityLabel={`Ink ${index + 1} of ${DG_INK_COUNT}`}
                accessibilityState={{ selected: isPicked }}
                aria-checked={isPicked}
                hitSlop={4}
                style={[styles.ink, { width: inkSize, borderColor: isPicked ? t.acc : 'transparent' }]}
              >
                <View
                  style={[
                    styles.swatch,
                    { width: inkSize - 12, backgroundColor: colour, borderColor: t.w(0.3) },
                    ownColours,
                  ]}
                />
              </Press>
            );
          })}
        </View>
        <RoundButton glyph="↶" label="Undo the last stroke" onPress={onUndo} disabled={!onUndo} edge />
        <RoundButton glyph="⌫" label="Clear the board" onPress={onClear} disabled={!onClear} edge />
      </View>
      <View aria-live="polite" style={styles.feed}>
        {status && <TriviaLine tone="error">{status}</TriviaLine>}
        {feed.slice(-4).map(({ key, who, text, state }) =>
          state === 'right' ? (
            <GText key={key} size={14} lh={20} weight="700" color={t.rightT} numberOfLines={1} style={styles.said}>
              {text}
            </GText>
          ) : (
            <GText key={key} size={14} lh={20} color={t.w(0.8)} numberOfLines={1} style={styles.said}>
              {who}: {text}
            </GText>
          ),
        )}
      </View>
    </DgPage>
  );
}

/**
 * The radii are half of the larger sizes, 40 and 28, so the smaller ones come out round too. The
 * feed keeps room for two lines of 20.
 */
const styles = StyleSheet.create({
  track: { height: 6, borderRadius: 3, overflow: 'hidden' },
  fill: { height: '100%' },
  tools: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  inks: { flex: 1, flexDirection: 'row', gap: 4 },
  ink: { aspectRatio: 1, borderRadius: 20, borderWidth: 2, alignItems: 'center', justifyContent: 'center' },
  swatch: { aspectRatio: 1, borderRadius: 14, borderWidth: 1 },
  feed: { flex: 1, minHeight: 40, justifyContent: 'flex-end', overflow: 'hidden' },
  said: { flexShrink: 0 }, // the oldest go out of sight, in place of all lying over one another
});
