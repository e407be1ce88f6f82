/*
 * Shows the question of the day to a couple, with a line and a button that depend on who has
 * answered. todayOf gives the two flags, and the button opens the round of the day through
 * openRound. Until the answers are known, the card shows the children, or a shimmer where there
 * are none.
 */
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { counted } from '@/counted';
import { RoomButton } from '@/couples/kit/buttons';
import { RoomEmphasis } from '@/couples/kit/cards';
import { RoomNote } from '@/couples/kit/feedback';
import { roundKey } from '@/couples/data/rounds';
import type { DayKey } from '@/dayKey';
import { Shimmer } from '@/design/motion/Shimmer';
import { RoomHeroText } from '@/games/kit/gm/RoomGameTile';
import { dailyFor } from '@/games/party/decks/daily';
import { type Answered, type Pair, todayOf } from './coupleRounds';

type Props = Pair & {
  today: DayKey;
  /** Null until it is known. */
  answered: Answered | null;
  /** Why it isn't. */
  children?: ReactNode;
};

/** The question of the day, and who has answered it. */
export function TodayCard({ roomId, partner: { name }, today, answered, children }: Props) {
  // Unknown answers count as not given, so the button says "Answer" at first.
  const { mine, partner } = answered ? todayOf(answered, today) : { mine: false, partner: false };
  // Both unknown answers and a count that couldn't be read become 0, which hides the note at the
  // bottom.
  const days = answered?.days ?? 0;
  // With mine false and partner true, the line asks for an answer first and the kicker says
  // "Waiting for you"; with both false there is no line.
  const line = mine
    ? partner
      ? "You've both answered."
      : `Sent. ${name} hasn't answered yet.`
    : partner
      ? `${name} has answered. Answer to see theirs.`
      : undefined;
  return (
    <RoomEmphasis look="today">
      <View style={styles.card}>
        <RoomHeroText
          kicker={partner && !mine ? 'Waiting for you' : "Today's question"}
          title={dailyFor(roomId, today).text}
          line={line}
        />
        {!answered && (children || <Shimmer width="60%" height={13} />)}
        <RoomButton
          label={mine ? (partner ? 'See both answers' : 'See your answer') : 'Answer'}
          variant={mine ? 'quiet' : 'primary'}
          onPress={() => openRound(roundKey.daily(today))}
        />
        {days > 0 && <RoomNote>{`You've both answered on ${counted(days, 'day')}.`}</RoomNote>}
      </View>
    </RoomEmphasis>
  );
}

/** Where a question is answered, and what both have said is shown. */
export const openRound = (round: string): void => router.push({ pathname: '/couples/reveal', params: { round } });

const styles = StyleSheet.create({ card: { gap: 14 } });
