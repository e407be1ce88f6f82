/*
 * Lays out the chat lists, the planned calls and the single row in the states worth looking at,
 * all from made-up data. The exported components share the rooms, people and summaries above them,
 * so a change to one of those shows in several. `ChatsStage` supplies the contexts for the lists,
 * while the plain rows need only a `LookPage`.
 */
import type { ComponentProps } from 'react';
import type { CallPlan } from '@/calls/callPlan';
import { connectionWith } from '@/circles/people/people.fake';
import { circleOf, ME } from '@/testing/signedIn';
import { LookPage } from '@/testing/lookPage';
import { CallsList } from './CallsList';
import { GroupsList } from './ChatsList';
import { CirclesTab } from './CirclesTab';
import { GlassChatRow } from './GlassChatRow';
import { ChatsStage } from './list.fake';
import { OfflineLine } from './OfflineLine';

const nothing = () => {};
const friends = circleOf(1, 'Friends');
/**
 * A long name to try the width, with messages that go after 86,400 seconds, which is one day.
 */
const walkers = { ...circleOf(2, 'The people who walk on Sunday mornings'), isAdmin: true, disappearSeconds: 86_400 };
const rooms = [friends, walkers];
/**
 * Ada is the odd one out: her request is still pending, and there is no room with her yet.
 */
const people = [
  connectionWith('Noor', { tone: 'rose' }),
  connectionWith('Maximiliana Fernandes de Almeida', { tone: 'gold' }),
  connectionWith('Sam', { tone: 'ink' }),
  connectionWith('Ada', { status: 'pending', incoming: true, roomId: null }),
];
/**
 * Sam's voice note has a fixed date, while the two without `last_at` count as just now.
 * Maximiliana and the walkers get no summary, which shows rows where nothing is known of a last
 * message.
 */
const summaries = [
  { room_id: 'room Noor', unread: 3, last_kind: 'text', last_body: 'Dinner at eight? I can bring the cake.' },
  { room_id: 'room Sam', last_kind: 'voice', last_body: '14', last_mine: true, last_at: '2026-03-04T18:00:00Z' },
  { room_id: friends.id, unread: 120, last_kind: 'photo' },
];
/**
 * The start serves as the id too, so plans shown together need different starts.
 */
const plan = (startsAt: string, kind: CallPlan['kind']) =>
  ({
    id: startsAt,
    roomId: friends.id,
    createdBy: ME,
    startsAt: new Date(startsAt),
    kind,
    status: 'accepted',
  }) as CallPlan;

const Tab = (stage: Omit<ComponentProps<typeof ChatsStage>, 'children'>) => (
  <ChatsStage {...stage}>
    <CirclesTab />
  </ChatsStage>
);

export const Chats = () => <Tab rooms={rooms} connections={people} summaries={summaries} />;
Chats.shortNames = /^Share a moment$/; // the row of moments calls it "Your moment"

export const Loading = () => <Tab lists="loading" />;
export const Failed = () => <Tab lists="failed" />;
export const Alone = () => <Tab />;
/**
 * Differs from `Alone` in having rooms, and from `Chats` in having neither people nor summaries.
 */
export const NoChats = () => <Tab rooms={rooms} />;

/**
 * `online={false}` brings up the offline line whatever the phone's real state is.
 */
export const Groups = () => (
  <ChatsStage rooms={rooms} summaries={summaries}>
    <LookPage>
      <OfflineLine online={false} />
      <GroupsList />
    </LookPage>
  </ChatsStage>
);

/**
 * The index sets the month, so the three kinds start on the third of February, March and April.
 * The cast to 'audio' only satisfies the type; each plan keeps its own kind.
 */
export const Calls = () => (
  <ChatsStage rooms={rooms}>
    <LookPage>
      <CallsList
        plans={['audio', 'video', 'watch'].map((kind, n) => plan(`2026-0${n + 2}-03T18:00:00Z`, kind as 'audio'))}
        problem="We couldn't load your scheduled calls. Try again later."
        onChanged={nothing}
      />
    </LookPage>
  </ChatsStage>
);

/**
 * A plain row, then one with everything at its longest, then a dashed one whose empty time is left
 * out of the label.
 */
export const Row = () => (
  <LookPage>
    <GlassChatRow name="Noor" tone="rose" feeling="calm" last="See you" time="9:41" onPress={nothing} />
    <GlassChatRow
      name="Maximiliana Fernandes de Almeida"
      tone="gold"
      feeling="buzzing"
      last="Whoever comes last brings the cake, and something to drink"
      time="Yesterday"
      unread={150}
      disappearing
      onPress={nothing}
    />
    <GlassChatRow dashed name="Sam" tone="ink" last="Hasn't answered yet" time="" onPress={nothing} />
  </LookPage>
);
Row.shortNames = /^(Noor|Maximiliana)/; // how somebody feels is seen, and not read out with the chat
