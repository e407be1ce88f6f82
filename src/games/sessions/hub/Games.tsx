/*
 * Shows the games page of a couple once the room, the user and the partner are known. CoupleGames
 * reads answers, couple games and tables side by side, shows a skeleton until the first two are
 * there, then hands the results down to the sections. Each new answer in the room triggers another
 * read, and the couple's day comes from a ticking clock, so the page moves on without being
 * reopened.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { reported } from '@/backend/client/report';
import { daysTogether, myRounds, onAnswer, partnerWaiting } from '@/couples/data/answers';
import { RoomError, RoomSkeleton } from '@/couples/kit/feedback';
import { firstAnswers } from '@/couples/data/firstAnswers';
import { useCouple } from '@/couples/room/CoupleContext';
import { Enter } from '@/design/motion/Enter';
import { useTick } from '@/design/theme/useTick';
import { coupleDay, msToNextCoupleDay } from '@/games/party/decks/daily';
import type { GameKind } from '@/backend/models/game';
import type { DayKey } from '@/dayKey';
import { useReading } from '@/rooms/useReading';
import { AskEachOther, TriviaPacks, WaitingForYou } from './CoupleQuestions';
import type { Answered, Pair } from './coupleRounds';
import { PlayTogether } from './PlayTogether';
import { Scoreboard } from './Scoreboard';
import { TodayCard } from './TodayCard';
import { useCircleGames, useCoupleGames } from './useGames';

const SCORED_HERE: readonly GameKind[] = ['tictactoe', 'connect4', 'ayo'];

/** The couple's games and questions. */
export function Games() {
  const { room, me, partner } = useCouple();
  // The key remounts everything below when the room changes, so no state of one couple carries
  // over to another.
  return room && me && partner && <CoupleGames key={room.id} roomId={room.id} me={me} partner={partner} />;
}

function CoupleGames(pair: Pair) {
  const { roomId, me, partner } = pair;
  const { myName } = useCouple();
  const today = useCoupleDay();
  const answered = useAnswered(roomId, me);
  const games = useCoupleGames(roomId, 'couples.games.read');
  const tables = useCircleGames(roomId, 'couples.tables.read');
  // Only the answers and the couple games hold the page back. The tables don't: until they are
  // read, PlayTogether gets an empty list.
  const error = answered.error ?? games.error;
  const card = { ...pair, today, answered: answered.answer ?? null };
  if (!answered.answer || !games.answer) {
    return (
      <View style={styles.column}>
        <TodayCard {...card} answered={null}>
          {error ? <RoomError>{humanError(error, "We couldn't load your games. Try again.")}</RoomError> : null}
        </TodayCard>
        <RoomSkeleton rows={4} label="Loading your games" />
      </View>
    );
  }
  const questions = { ...pair, today, answered: answered.answer };
  // The user's own name is used here, not 'You'. An id that is neither of the two becomes
  // 'Someone'.
  const nameOf = (userId: string) => (userId === partner.userId ? partner.name : userId === me ? myName : 'Someone');
  return (
    <Enter style={styles.column}>
      <TodayCard {...card} />
      <WaitingForYou {...questions} />
      <AskEachOther {...questions} />
      <PlayTogether {...pair} games={games.answer} tables={tables.answer ?? []} />
      <View style={styles.scores}>
        <Scoreboard roomId={roomId} kinds={SCORED_HERE} me={me} nameOf={nameOf} />
      </View>
      <TriviaPacks />
    </Enter>
  );
}

/** What the two have answered, read anew with each answer. */
function useAnswered(roomId: string, me: string) {
  const reading = useReading(() => readAnswered(roomId, me), 'couples.games.read');
  const { load } = reading;
  // The effect gives back what onAnswer returns, so the subscription ends on unmount or when the
  // room changes.
  useEffect(() => onAnswer(roomId, () => void load()), [roomId, load]);
  return reading;
}

async function readAnswered(roomId: string, me: string): Promise<Answered> {
  // If one of the first three reads fails, the whole read fails. The count of days has its own
  // catch: its error is reported and days becomes null, so the questions still show.
  const [mine, first, partner, days] = await Promise.all([
    myRounds(roomId, me),
    firstAnswers(roomId),
    partnerWaiting(roomId),
    daysTogether(roomId).catch((error: unknown) => {
      reported('couples.games.days')(error);
      return null;
    }),
  ]);
  return { mine, first, partner, days };
}

function nextDayAt(): number {
  // One Date serves both terms, so they can't fall on different sides of a day change. At
  // 1,000,000 ms with 600,000 to go, the answer is 1,600,000.
  const now = new Date();
  return now.getTime() + msToNextCoupleDay(now);
}

function useCoupleDay(): DayKey {
  'use no memo'; // the clock is no part of what the compiler looks at
  return coupleDay(new Date(useTick(nextDayAt())));
}

const styles = StyleSheet.create({ column: { gap: 12 }, scores: { marginTop: 28 } });
