/*
 * Draws the form that opens a story: a genre, a first line and a button. The caller holds both
 * values and gets every change through a callback, so nothing typed is kept here. While `busy` is
 * set, the chips and the field lose their handlers and the button is disabled, so the values can't
 * change from here during the start.
 */
import { StyleSheet, View } from 'react-native';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { SectionLabel } from '@/games/kit/trivia/setupHeads';
import { StartPill, TopRow } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { ChipRow } from '@/games/party/page/ChipRow';
import { PartyPage } from '@/games/party/page/PartyPage';
import type { SetupProps } from '@/games/sessions/live/gameProps';
import { LineBox } from './LineBox';

type Props = SetupProps & {
  /**
   * The order matters, because a genre is known by its place: the first title is genre 1, not 0.
   */
  genres: readonly string[];
  /** Counted from 1. */
  genre: number;
  onGenre: (genre: number) => void;
  /** The story's first line. */
  line: string;
  onLine: (line: string) => void;
  /** The most characters a line can have. */
  max: number;
  /** How long the story gets. */
  lengthLine: string;
  /**
   * Gets no values; the caller starts with the `genre` and `line` it already holds.
   */
  onStart: () => void;
};

export function ScSetup(props: Props) {
  const { genres, genre, onGenre, line, onLine, max, lengthLine, onBack, onStart, busy, error } = props;
  const { w } = useTrivia();
  // A line of mere spaces can't start a story, though the counter counts them. The trimming is
  // only for this check, and the caller's text stays as typed.
  const foot = (
    <>
      {error && <TriviaLine tone="error">{error}</TriviaLine>}
      <StartPill label={busy ? 'Opening…' : 'Open the chain'} onPress={onStart} disabled={busy || line.trim() === ''} />
    </>
  );
  return (
    <PartyPage top={<TopRow onBack={onBack} where="" />} foot={foot}>
      <GText size={34} lh={40} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
        Story Chain
      </GText>
      <GText size={15} lh={21} color={w(0.7)}>
        You write the first line.
      </GText>
      <SectionLabel label="Genre" />
      <ChipRow
        label="Genre"
        choices={genres.map((title, index) => ({ key: index + 1, title }))}
        value={genre}
        onChange={busy ? undefined : onGenre}
      />
      <SectionLabel label="Opening line" />
      <LineBox
        value={line}
        onChange={busy ? undefined : onLine}
        placeholder="Once upon a time…"
        max={max}
        label="Opening line"
      />
      <View style={styles.under}>
        <GText size={12.5} color={w(0.6)} style={styles.length}>
          {lengthLine}
        </GText>
        <GText size={12.5} tabular color={w(0.6)}>
          {line.length} / {max}
        </GText>
      </View>
    </PartyPage>
  );
}

/**
 * The text on the left may shrink and wrap, which leaves the counter its room.
 */
const styles = StyleSheet.create({
  under: { flexDirection: 'row', justifyContent: 'space-between', gap: 12, marginTop: 10 },
  length: { flexShrink: 1 },
});
