/*
 * Shows the input that fits the round's deck and hands the answer to `onSend` in one of three
 * shapes: a `pick`, a `text`, or three `lines` with the index of the lie. Picks are sent at the
 * first press, while written answers wait for the send button. Typed words are kept as a draft
 * under a key made from the round, which `Words` and `Lines` share with `forgetWords`, so that
 * whoever shows the round can clear them once the answer exists.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDraft, writeDraft } from '@/rooms/drafts';
import { MOMENT_LABEL, MOMENTS } from '@/games/party/decks/moments';
import { RoomButton } from '../kit/buttons';
import { RoomNote } from '../kit/feedback';
import { RoomField } from '../kit/fields';
import { Choice, Or } from './Choice';
import { type AskedRound, isSubject, type Pair, pairOf } from './roundWords';
import type { Given } from './useRound';

type Props = {
  round: AskedRound;
  pair: Pair;
  /** Says that the partner has answered. */
  note?: string;
  /** The partner's lines of two truths and a lie. */
  lines: readonly string[] | null;
  busy: boolean;
  onSend: (given: Given) => void;
};

const draftOf = (round: AskedRound) => `round:${round.round}`;

/** What was written for a round that has its answer by now. */
export const forgetWords = (round: AskedRound): void => void writeDraft(draftOf(round), '');

/** Asks for the user's answer, in the way of each kind of round. */
export function AnswerForm({ round, pair, note, lines, busy, onSend }: Props) {
  // While a send is under way there is no handler, and a `Choice` without one is disabled, so no
  // further pick goes out.
  const pick = (value: string | number) => (busy ? undefined : () => onSend({ pick: value }));
  // Meant for the top choice alone: it is emphasised and carries the note, which would otherwise
  // be repeated on each card.
  const first = { first: true, note };
  switch (round.deck) {
    case 'daily':
      return <Words round={round} label="Your answer" multiline note={note} busy={busy} onSend={onSend} />;
    case 'guess':
      return (
        <Words
          round={round}
          label={isSubject(round, pair.me) ? 'Your answer' : 'Your guess'}
          note={note}
          busy={busy}
          onSend={onSend}
        />
      );
    case 'moment':
      return MOMENTS.map((mood, i) => (
        <Choice key={mood} label={MOMENT_LABEL[mood]} onPress={pick(mood)} {...(i === 0 && first)} />
      ));
    case 'rather': {
      const { a, b } = pairOf(round.prompt);
      return (
        <>
          <Choice label={a} onPress={pick('a')} {...first} />
          <Or />
          <Choice label={b} onPress={pick('b')} />
        </>
      );
    }
    // The pick is told from the sender's side: `you` stands for the partner, whose name the card
    // shows.
    case 'likely':
      return (
        <>
          <Choice label="Me" onPress={pick('me')} {...first} />
          <Or />
          <Choice label={pair.partnerName} onPress={pick('you')} />
        </>
      );
    // The subject writes the lines; the other one picks by index, counted from 0, and sees a note
    // until the lines are there.
    case 'truths':
      if (isSubject(round, pair.me)) return <Lines round={round} busy={busy} onSend={onSend} />;
      if (!lines) return <RoomNote center>{`${pair.partnerName} hasn't written theirs yet.`}</RoomNote>;
      return lines.map((line, i) => <Choice key={i} label={line} onPress={pick(i)} {...(i === 0 && first)} />);
  }
}

type WordsProps = Pick<Props, 'round' | 'note' | 'busy' | 'onSend'> & { label: string; multiline?: boolean };

function Words({ round, label, multiline, note, busy, onSend }: WordsProps) {
  const [text, setText] = useDraft(draftOf(round));
  const said = text.trim();
  return (
    <>
      {note && <RoomNote center>{note}</RoomNote>}
      <RoomField label={label} placeholder={label} multiline={multiline} value={text} onChangeText={setText} />
      <SendButton busy={busy} ready={said !== ''} onPress={() => onSend({ text: said })} />
    </>
  );
}

const LONGEST_LINE = 140;

function Lines({ round, busy, onSend }: Pick<Props, 'round' | 'busy' | 'onSend'>) {
  const [text, setText] = useDraft(draftOf(round));
  // The draft is one string with a line break between the fields, so `a`, nothing and `c` are
  // stored as `a\n\nc` and come back as three lines; an empty draft gives three empty ones. A
  // break within a field becomes a space, or it would push the later lines down.
  const lines = [0, 1, 2].map((i) => text.split('\n')[i] ?? '');
  // Not part of the draft, so the mark is gone when the form is mounted anew. Null means unmarked,
  // and readiness is checked against null because 0 is the first line.
  const [lie, setLie] = useState<number | null>(null);
  const said = lines.map((line) => line.trim());
  return (
    <>
      {lines.map((line, i) => (
        <View key={i} style={styles.line}>
          <RoomField
            label={`Line ${i + 1}`}
            placeholder={`Line ${i + 1}`}
            maxLength={LONGEST_LINE}
            value={line}
            onChangeText={(typed) => setText(lines.with(i, typed.replaceAll('\n', ' ')).join('\n'))}
          />
          <Choice
            label={lie === i ? 'This one is the lie' : 'Mark as the lie'}
            selected={lie === i}
            onPress={() => setLie(i)}
          />
        </View>
      ))}
      <SendButton
        busy={busy}
        ready={lie !== null && said.every(Boolean)}
        onPress={() => onSend({ lines: said, lie })}
      />
    </>
  );
}

const SendButton = ({ busy, ready, onPress }: { busy: boolean; ready: boolean; onPress: () => void }) => (
  <RoomButton label={busy ? 'Sending…' : 'Send'} busy={busy} disabled={busy || !ready} onPress={onPress} />
);

const styles = StyleSheet.create({ line: { gap: 8 } });
