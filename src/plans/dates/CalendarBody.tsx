/*
 * Shows the month with its marked days and, below it, the coming dates with buttons to answer. The
 * dates are split by how many are going, and one filter decides both the marks and the list. An
 * answer is sent in turn, then everything is read again, so what stands here comes from the
 * backend and not from a guess. Dates answered here stay in view until the filter changes or the
 * screen loses focus.
 */
import { router, useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAuth } from '@/account/AuthContext';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { Footnote } from '@/conversation/pages/Footnote';
import { SectionHead } from '@/conversation/pages/SectionHead';
import { Segmented } from '@/conversation/pages/Segmented';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useReading } from '@/rooms/useReading';
import { createTurnsEach } from '@/turns';
import { ActionChip } from '@/ui/classic/ActionChip';
import { Rule } from '@/ui/classic/Rule';
import { SkeletonPage } from '@/ui/classic/Skeleton';
import { Card } from '@/ui/classic/surfaces';
import { dayKey } from '../data/days';
import { readEvents, type Reply, replyTo, type RoomEvent } from '../data/events';
import { whenOf } from '../data/eventWords';
import { useNow } from '../useNow';
import { MonthGrid } from './MonthGrid';

const FILTERS = [
  { key: 'both', label: 'Together' },
  { key: 'one', label: 'Just one' },
] as const;

type Filter = (typeof FILTERS)[number]['key'];

/**
 * Only a firm yes counts. A maybe is left out.
 */
const goingTo = ({ replies }: RoomEvent) => replies.filter(({ reply }) => reply === 'coming').length;

/**
 * Two or more going make it Together, in a room of any size. Just one also takes in dates to which
 * nobody has said yes.
 */
const filterOf = (event: RoomEvent): Filter => (goingTo(event) > 1 ? 'both' : 'one');

/** Where the calendar opens: at the dates that wait for the user's answer, for a new one is nowhere else. */
function firstFilter(events: readonly RoomEvent[], me: string | undefined): Filter {
  // Dates with fewer than two going. If the user has no answer on one of them, or if there are no
  // others, the calendar opens there, as Together would be empty in the latter case. With no dates
  // at all it opens on Together.
  const fresh = events.filter((event) => filterOf(event) === 'one');
  const isAsked = fresh.some(({ replies }) => !replies.some(({ userId }) => userId === me));
  return isAsked || (fresh.length > 0 && fresh.length === events.length) ? 'one' : 'both';
}

/**
 * A single shared set, so clearing what is already clear keeps the same value and causes no
 * further render. It must never be added to.
 */
const NONE: ReadonlySet<string> = new Set();

/** This month, and the dates to come. Another room needs a key of its own. */
export function CalendarBody({ roomId }: { roomId: string }) {
  const { c } = useTheme();
  const { answer: events, error, load } = useReading(() => readEvents(roomId), 'calendar.read');
  const me = useAuth().session?.user.id;
  // Null until the first dates arrive.
  const [chosen, setChosen] = useState<Filter | null>(null);
  // Set while rendering, so no frame shows the wrong filter. It happens once: later readings find
  // a choice and leave the user where they are.
  if (events && chosen === null) setChosen(firstFilter(events, me));
  const filter = chosen ?? 'both';
  /** The dates that were answered here. They stay where they are, or they would go from under the finger. */
  const [answered, setAnswered] = useState(NONE);
  // The inner function runs when the screen loses focus, so each date is back under its own filter
  // on return. Without useCallback it would run after every render and clear the set at once.
  useFocusEffect(useCallback(() => () => setAnswered(NONE), []));
  function setFilter(next: Filter) {
    setChosen(next);
    setAnswered(NONE);
  }
  /** What stood here when the user went to add a date. */
  const [before, setBefore] = useState<readonly RoomEvent[] | null>(null);
  // The user's own date that wasn't there before is the new one. Clearing before first ends the
  // check, or setting state while rendering would go round without end. A date that somebody else
  // added meanwhile doesn't move the filter.
  if (before && events?.some(({ id, createdBy }) => createdBy === me && !before.some((event) => event.id === id))) {
    setBefore(null);
    setFilter('one'); // where a new date stands until people have answered
  }
  // Made once and kept in state, as a new one at each render would know nothing of the presses
  // before.
  const [inTurn] = useState(createTurnsEach);
  const [replyError, setReplyError] = useFailure();
  const now = useNow();
  // Feeds the marks in the grid as well as the list. A date answered here stays even if the answer
  // moved it to the other filter: with one going, the user's yes makes two.
  const kept = events?.filter((event) => filterOf(event) === filter || answered.has(event.id)) ?? [];

  async function reply(event: RoomEvent, answer: Reply) {
    setReplyError(null);
    // Before anything is sent, so the date is already held when the new reading arrives. A new
    // set, because React wouldn't notice a change inside the old one.
    setAnswered((before) => new Set(before).add(event.id));
    try {
      await inTurn(event.id, () => replyTo(event.id, answer)); // the last press counts
    } catch (failure) {
      report(failure, 'calendar.reply');
      setReplyError(humanError(failure, "Your answer didn't save. Nothing changed. Try again."));
    }
    // After a failure too, so the buttons show what is really stored.
    await load();
  }

  // The error stands above the list and doesn't replace it, so dates that were read can still be
  // seen and answered. The placeholder shows only while there is neither an answer nor an error.
  return (
    <View style={styles.body}>
      <MonthGrid
        month={{ year: now.getFullYear(), month: now.getMonth() }}
        marked={new Set(kept.map(({ at }) => dayKey(at)))}
      />
      <Segmented options={FILTERS} value={filter} onChange={setFilter} />
      <SectionHead
        label="Coming up"
        action="Add a date"
        onAction={() => {
          // If the dates haven't loaded yet this is null, and the filter then stays put on return,
          // as there is nothing to compare with.
          setBefore(events ?? null);
          router.push({ pathname: '/event/new', params: { room: roomId } });
        }}
      />
      {error ? (
        <View style={styles.failed}>
          <Text color={c['text.muted']} accessibilityLiveRegion="assertive">
            {humanError(error, "We couldn't load the calendar. Try again.")}
          </Text>
          <ActionChip label="Try again" onPress={load} />
        </View>
      ) : (
        !events && <SkeletonPage label="Loading the calendar" lines={3} />
      )}
      {kept.length > 0 && (
        <View>
          {kept.map((event, index) => (
            <View key={event.id}>
              {index > 0 && <Rule />}
              <Coming event={event} onReply={(answer) => void reply(event, answer)} />
            </View>
          ))}
        </View>
      )}
      {events && kept.length === 0 && (
        <Card dashed>
          <Text italic color={c['text.muted']}>
            No dates yet.
          </Text>
        </Card>
      )}
      {replyError && <Footnote error>{replyError}</Footnote>}
    </View>
  );
}

function Coming({ event, onReply }: { event: RoomEvent; onReply: (reply: Reply) => void }) {
  const { c } = useTheme();
  const { title, at, place, replies } = event;
  const me = useAuth().session?.user.id;
  // Undefined without an answer. A maybe selects neither button, since only the other two can be
  // given here.
  const mine = replies.find(({ userId }) => userId === me)?.reply;
  // At 0 the line below leaves it out, along with a missing place or an unreadable time: "Fri 5 ·
  // 19:30 · 2 going" has no place.
  const going = goingTo(event);
  return (
    <View style={styles.event}>
      <Text variant="label">{title}</Text>
      <Text variant="meta" color={c['text.muted']}>
        {[whenOf(at), place, going > 0 && `${going} going`].filter(Boolean).join(' · ')}
      </Text>
      <View style={styles.replies}>
        <ActionChip
          label="I'm going"
          selected={mine === 'coming'}
          accessibilityLabel={`Say you're going to ${title}`}
          onPress={() => onReply('coming')}
        />
        <ActionChip
          label="Can't go"
          tone="quiet"
          selected={mine === 'cannot'}
          accessibilityLabel={`Say you can't go to ${title}`}
          onPress={() => onReply('cannot')}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  body: { gap: space[10] },
  failed: { alignItems: 'flex-start', gap: space[7] },
  event: { gap: space[2], paddingVertical: space[8] },
  replies: { flexDirection: 'row', flexWrap: 'wrap', gap: space[4], marginTop: space[4] },
});
