/*
 * Shows a couple both of their picks and takes one guess about the partner's reason. The text, the
 * sent flag and the countdown all belong to the parent: each keystroke goes up and returns as the
 * field's value, and the button only asks the parent to send. On a cramped screen the cards and
 * explanations give way to a single line in the frame, so the field keeps its room.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { StartPill } from '@/games/kit/trivia/triviaButtons';
import { cardLook } from '@/games/party/page/cards';
import { PartyField } from '@/games/party/page/PartyField';
import { PlayFrame } from '@/games/party/page/PlayFrame';
import { useCramped } from '@/games/party/page/useCramped';
import type { GamePerson } from '@/games/sessions/model/gamePerson';

/**
 * The most characters the field accepts.
 */
const GUESS_MAX = 200;

type Props = {
  frame: Omit<ComponentProps<typeof PlayFrame>, 'children' | 'foot'>;
  question: string;
  /** What each of them picked. */
  mine: string;
  /**
   * The partner's side, shown on their card and quoted in the short form of the request.
   */
  theirs: string;
  me: GamePerson;
  partner: GamePerson;
  /**
   * Exactly as typed, spaces included. The parent trims it when it sends.
   */
  guess: string;
  onGuess: (words: string) => void;
  /** Absent when the chat can't be written to. */
  onSend?: () => void;
  /**
   * Set as soon as sending starts and taken back if it fails, so it locks the field and the button
   * during the request too.
   */
  sent: boolean;
  /**
   * The countdown to the next round, or the sentence of a problem in its place.
   */
  next: string;
};

/** A couple's split: each guesses why the other one picked that. */
export function WrDisagree(props: Props) {
  const { frame, question, mine, theirs, me, partner, guess, onGuess, onSend, sent, next } = props;
  const t = useTrivia();
  const isCramped = useCramped();
  // The button needs a guess that is more than spaces, a way to send it, and no earlier send. A
  // guess of two spaces trims to nothing and leaves it disabled. The countdown stays visible after
  // sending, behind the note that the guess went to the chat.
  const foot = (
    <>
      <GText size={13} center tabular color={t.w(0.7)}>
        {sent ? `Sent to your chat · ${next}` : next}
      </GText>
      <StartPill
        label={sent ? 'Sent' : 'Send guess'}
        onPress={onSend}
        disabled={sent || !onSend || guess.trim() === ''}
      />
    </>
  );
  // Names the partner and quotes their side, because the cards that would show it are gone
  // whenever this line is used.
  const topic = (
    <GText size={16} lh={22} weight="600">
      {`Guess why ${partner.name} picked “${theirs}”.`}
    </GText>
  );
  // Exactly one of the two forms is shown: the topic in the frame, or the cards with the longer
  // text. The field below is there in both.
  return (
    <PlayFrame {...frame} foot={foot} topic={isCramped ? topic : undefined}>
      {!isCramped && (
        <>
          <GText size={14} lh={20} color={t.w(0.65)}>
            {question}
          </GText>
          <View style={styles.cards}>
            {[
              { person: me, side: mine },
              { person: partner, side: theirs },
            ].map(({ person, side }) => (
              <View key={person.userId} style={[styles.card, cardLook(t)]}>
                <PlayerHex {...person} me={me.userId} w={40} h={45} size={15} />
                <GText size={15} lh={20} weight="600" center>
                  {side}
                </GText>
              </View>
            ))}
          </View>
          <GText
            size={24}
            lh={30}
            weight="700"
            accessibilityRole="header"
            aria-live="polite"
            maxFontSizeMultiplier={1.25}
          >
            You don’t agree.
          </GText>
          <GText size={14} lh={20} color={t.w(0.7)} style={styles.ask}>
            {`Guess why ${partner.name} picked that. It goes to your chat, so ${partner.name} can tell you if you’re right.`}
          </GText>
        </>
      )}
      <PartyField
        label={`Your guess why ${partner.name} picked that`}
        placeholder="Your guess…"
        value={guess}
        onChangeText={onGuess}
        maxLength={GUESS_MAX}
        editable={!sent}
      />
    </PlayFrame>
  );
}

/**
 * Equal flex with a minimum width of 0 keeps the two cards the same width, however long one label
 * is.
 */
const styles = StyleSheet.create({
  cards: { flexDirection: 'row', gap: 10, marginVertical: 14 },
  card: { flex: 1, minWidth: 0, alignItems: 'center', gap: 8, padding: 14, borderRadius: 22 },
  ask: { marginTop: 6, marginBottom: 14 },
});
