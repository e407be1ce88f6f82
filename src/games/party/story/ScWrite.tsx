/*
 * Draws the page on which the writer of the current turn adds a line to the story. It holds no
 * state of its own: the text, the sending flag, the status and the clock come in as props, and
 * each edit or press goes back out through onLine and onAdd. The writer sees how many lines are
 * hidden and reads only the one just before. A cramped page drops the cards and moves that one
 * line into the frame's topic.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { counted } from '@/counted';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { StartPill } from '@/games/kit/trivia/triviaButtons';
import { cardLook } from '@/games/party/page/cards';
import { PlayFrame } from '@/games/party/page/PlayFrame';
import { useCramped } from '@/games/party/page/useCramped';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { LineBox } from './LineBox';
import { SC_MAX } from './scRules';

type Props = {
  frame: Omit<ComponentProps<typeof PlayFrame>, 'children' | 'foot'>;
  /** How many lines the writer doesn't see. */
  hidden: number;
  /** The line just before. */
  before: { person: GamePerson; body: string } | null;
  me: string | null;
  line: string;
  onLine: (line: string) => void;
  onAdd: () => void;
  sending: boolean;
  /** What went wrong. */
  status: string | null;
  /** How long the turn still lasts. */
  clock: string | null;
};

/**
 * Widths of the bars that suggest hidden lines. They also serve as React keys, so they must differ
 * from one another. The slice stops at three bars, so with 5 hidden lines three bars are drawn and
 * only the words give the 5.
 */
const BARS = ['92%', '78%', '85%'] as const;

export function ScWrite({ frame, hidden, before, me, line, onLine, onAdd, sending, status, clock }: Props) {
  const t = useTrivia();
  const isCramped = useCramped();
  // A failure takes the place of the clock. On a cramped page the clock goes, but a failure still
  // shows.
  const said = status ?? (isCramped ? null : clock);
  const words = `${counted(hidden, 'line')} hidden until the end`;
  // The pill rests while a line is being sent, and also while the text is nothing but spaces,
  // since the trimmed text would be empty.
  const foot = (
    <>
      {said !== null && (
        <GText size={13} center color={t.w(0.7)} aria-live="polite">
          {said}
        </GText>
      )}
      <StartPill label={sending ? 'Adding…' : 'Add my line'} onPress={onAdd} disabled={sending || line.trim() === ''} />
    </>
  );
  // Null when there is no line before. Both uses of it below are guarded by the same check, so the
  // null never reaches the words.
  const writer = before && (before.person.userId === me ? 'You wrote' : `${before.person.name} wrote`);
  const topic = isCramped && before && (
    <GText size={14} lh={19} color={t.w(0.7)}>
      {`${writer} “${before.body}”`}
    </GText>
  );
  // A topic that doesn't apply is false or null here, and the || turns it into undefined for the
  // frame. While a line is being sent the box gets no onChange, so the text can't drift from what
  // was sent.
  return (
    <PlayFrame {...frame} foot={foot} topic={topic || undefined}>
      {hidden > 0 && !isCramped && (
        <View accessible role="group" accessibilityLabel={words} style={styles.hidden}>
          {BARS.slice(0, hidden).map((width) => (
            <View key={width} style={[styles.bar, { width, backgroundColor: t.w(0.12) }]} />
          ))}
          <GText size={12.5} color={t.w(0.6)}>
            {words}
          </GText>
        </View>
      )}
      {before && !isCramped && (
        <View style={[styles.before, cardLook(t)]}>
          <View style={styles.writer}>
            <PlayerHex {...before.person} me={me} w={24} h={27} size={10} />
            <GText size={13} color={t.w(0.7)} style={styles.shrink}>
              {writer}
            </GText>
          </View>
          <GText size={18} lh={26}>
            “{before.body}”
          </GText>
        </View>
      )}
      <LineBox
        value={line}
        onChange={sending ? undefined : onLine}
        placeholder="What happens next…"
        max={SC_MAX}
        label="Your line"
        low={isCramped}
      />
    </PlayFrame>
  );
}

const styles = StyleSheet.create({
  hidden: { gap: 8, marginBottom: 14 },
  bar: { height: 12, borderRadius: 6 },
  before: { gap: 8, padding: 16, borderRadius: 22, marginBottom: 14 },
  writer: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  shrink: { flexShrink: 1 },
});
