/*
 * Draws the card for one event: its title, place and clock time, whether the partner is coming,
 * and the reader's own answer. The event and its replies come in as props and nothing is kept
 * here, so an answer given in EventAnswer goes up through the handler in the rows prop and shows
 * once the caller passes an event with new replies. The countdown is worked out from the passed-in
 * time, so it moves when the caller renders again.
 */
import { StyleSheet, View } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import type { ToneKey } from '@/backend/models/tone';
import { DateClock, DateTitle, GoingRow, PlaceLine, RoomEmphasis } from '@/couples/kit';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import type { RoomEvent } from '../data/events';
import { answersLine } from '../data/eventWords';
import { startsIn } from './entries';
import { EventAnswer, type Rows } from './ItemRow';

type Props = {
  event: RoomEvent;
  /** As in "19:30". */
  time: string | null;
  now: Date;
  canAnswer: boolean;
  tone: ToneKey;
  rows: Rows;
};

/** A date on its day, with who is coming. */
export function DateCard({ event, time, now, canAnswer, tone, rows }: Props) {
  const { body } = useDev2();
  const { me, partner } = rows;
  // Null once the date has begun or is a day or more away, and then no countdown is drawn. At
  // 18:50 a date at 19:30 reads "in 40 minutes".
  const soon = startsIn(event.at, now);
  // A partner who has not replied counts as not coming here; the answers line tells the two apart.
  const isComing = event.replies.some(({ userId, reply }) => userId === partner.userId && reply === 'coming');
  return (
    <RoomEmphasis look="today">
      <View style={styles.head}>
        <View style={styles.words}>
          <Kicker>Date</Kicker>
          <DateTitle>{event.title}</DateTitle>
          {event.place && <PlaceLine place={event.place} />}
        </View>
        <View style={styles.time}>
          <DateClock>{time}</DateClock>
          {soon && (
            <DText s="small" color={body}>
              {soon}
            </DText>
          )}
        </View>
      </View>
      <GoingRow
        partner={{ name: partner.name, tone, uri: usePersonPhoto(partner.userId) }}
        line={answersLine(event.replies, me, partner)}
        going={isComing}
      />
      {canAnswer && (
        <View style={styles.answer}>
          <EventAnswer bordered event={event} rows={rows} />
        </View>
      )}
    </RoomEmphasis>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  words: { flex: 1, minWidth: 0, gap: 4 },
  time: { alignItems: 'flex-end' },
  answer: { marginTop: 14 },
});
