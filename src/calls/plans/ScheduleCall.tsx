/*
 * Lets the user plan a call in a room, or suggest another time for an existing plan when the route
 * carries a counter. Schedule settles which room it is about and shows a waiting or refusing
 * screen until there is one; Sheet then holds the chosen time and wishes and sends them. Whatever
 * depends on the clock or the room is worked out anew at each render instead of being stored.
 * Frame only lays out the sheet, with its button below the scrolling part.
 */
import { useLocalSearchParams } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Beside, WayOut } from '@/ui/parts/Beside';
import { idOf } from '@/backend/models/fields';
import { clockOf } from '@/backend/models/time';
import { weekdayName } from '@/dayKey';
import { Enter } from '@/design/motion';
import { useTick } from '@/design/theme/useTick';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker, SplitHeadline } from '@/design/type/headings';
import { useChatx, xs } from '@/details/kit/chatx';
import { XChip, XPrimary, XSegmented } from '@/details/kit/controls';
import { GlassList } from '@/details/kit/rows';
import { ChatxStage } from '@/details/kit/stage';
import { XKicker, XLine } from '@/details/kit/texts';
import type { Connection } from '@/rooms/people/connection';
import type { Room } from '@/rooms/room';
import { isCouple, isGroup, roomsOutsideCouples } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { NoCircle, NotYours, Waiting } from '@/ui/routeStates';
import type { CallPlan } from '../callPlan';
import { kindLabel, planSummary, whenLabel } from '../planWords';
import { useOwnScreen } from '../screens/useOwnScreen';
import { isTooSoon, startOf, type TimeWish } from './planTimes';
import { SwitchRow } from './SwitchRow';
import { TimePicker } from './TimePicker';
import { useInvitees, useSending } from './useSchedule';

const TITLE = 'Schedule a call';

/**
 * From the route: room fixes the room by its id, counter names the plan to answer, and what can
 * ask to start with 'watch'.
 */
type Params = { room?: string; counter?: string; what?: string };

export const ScheduleCall = () => <Schedule {...useLocalSearchParams<Params>()} />;

/** Plans a call in a room, or suggests another time for a plan that waits for the user's answer. */
export function Schedule({ room: asked, counter, what }: Params) {
  const { allRooms, loaded, failed } = useRooms();
  const [chosen, choose] = useState(asked);
  // The room to start with when the route names none: the first of roomsOutsideCouples, or else
  // the first of all. It is undefined only when both lists are empty.
  const [usual] = [...roomsOutsideCouples(allRooms), ...allRooms];
  const isKnown = loaded && !failed;
  // A couple's room is never picked by default, only when the route asks for it. Until the rooms
  // have loaded without failure, an empty list proves nothing, so the screen waits instead of
  // saying that there is no circle.
  if (!usual || (!asked && isCouple(usual))) {
    return isKnown ? <NoCircle title={TITLE} /> : <Waiting title={TITLE} label="Loading your circles" />;
  }
  // Fixes the default in state during render, so a later change in the order of rooms can't move
  // the plan to another one. The check on chosen ends it after one extra render; without it the
  // component would render without end.
  if (!chosen && isKnown) choose(usual.id);
  // a plan goes to the room that it was made for, or to none
  const room = chosen ? allRooms.find(({ id }) => id === chosen) : usual;
  // An id that isn't among the rooms is refused only once they are known; before that it may still
  // turn up.
  if (!room) return isKnown ? <NotYours title={TITLE} /> : <Waiting title={TITLE} label="Loading your circles" />;
  return (
    <Sheet
      room={room}
      counter={idOf(counter)}
      startsWith={what === 'watch' && isCouple(room) ? 'watch' : 'video'}
      onRoom={asked ? undefined : choose}
    />
  );
}

type Props = {
  room: Room;
  /** The plan to suggest another time for. */
  counter: string | null;
  /**
   * Only the first value counts, as it seeds the state. A later change of room doesn't reset the
   * kind.
   */
  startsWith: CallPlan['kind'];
  /** Without it the room is settled. */
  onRoom?: (roomId: string) => void;
};

/**
 * It stays mounted when another room is chosen, so the time and the wishes survive the change,
 * while the invitees follow the room's id.
 */
function Sheet({ room, counter, startsWith, onRoom }: Props) {
  const { p } = useChatx();
  const { allRooms, connections } = useRooms();
  const { close } = useOwnScreen();
  // Taken from the tick, so the wording of the day and the check for a passed time move on while
  // the sheet stays open.
  const now = new Date(useTick());
  // Another time for an existing plan starts at 'pick'; a new plan starts at 'tonight', with 20:00
  // filled in.
  const [time, setTime] = useState<TimeWish>({ choice: counter ? 'pick' : 'tonight', day: 0, hour: 20, minute: 0 });
  const [wish, setWish] = useState({ kind: startsWith, ringEveryone: true, weekly: false });
  const { members, picked, invitees, toggle } = useInvitees(room.id);
  const { send, isBusy, error } = useSending(room, counter, close);

  // Watching together is for couples only, so in any other room the wish counts as video. The wish
  // itself isn't rewritten; this value is the one shown and, spread after the wish, the one sent.
  const kind = wish.kind === 'watch' && !isCouple(room) ? 'video' : wish.kind;
  const isPair = !isGroup(room);
  const title = titleOf(room, connections);
  // Between two, the other's name; the room's title stands in while the members are empty.
  const who = (isPair && members[0]?.name) || title;
  const startsAt = startOf(time, now);
  const when = whenLabel(startsAt, now);
  const isLate = isTooSoon(startsAt, now);
  // Blocks sending only where there is a choice to make. With a single member no chips are shown,
  // so an empty pick is no mistake there, and a counter has its people already.
  const hasNobody = counter === null && members.length > 1 && picked.length === 0;
  // For a group it reads as in "Schedule for tomorrow at 19:00". Between two it names the person
  // instead, and the time is left to the summary, which is the button's hint.
  const label = counter ? 'Suggest this time' : isPair ? `Send to ${who}` : `Schedule for ${inSentence(when)}`;
  const summary = counter ? `Suggest ${when}` : planSummary(kindLabel(kind), who, when, wish.weekly);
  return (
    <Frame
      title={title}
      now={now}
      onClose={close}
      foot={
        <XPrimary
          label={isBusy ? 'Saving…' : label}
          accessibilityHint={summary}
          disabled={isLate || hasNobody}
          busy={isBusy}
          onPress={() => {
            // The disabled state is only as new as the last render, so the press measures against
            // the present moment. Copying the time gives React a new object, which makes it render
            // again although the values are the same.
            if (isTooSoon(startsAt, new Date())) setTime({ ...time }); // since it was drawn: it says so now
            else void send({ ...wish, kind, startsAt, invitees });
          }}
        />
      }
    >
      <SplitHeadline
        size={30}
        {...(counter ? { lead: 'Suggest', tail: 'another time.' } : { lead: 'When should', tail: 'we talk?' })}
      />
      {counter === null && (
        <View style={styles.section}>
          <XSegmented
            uneven={isCouple(room)}
            items={kindsFor(room)}
            value={kind}
            onChange={(next) => setWish({ ...wish, kind: next })}
          />
        </View>
      )}
      <Section title="When">
        <TimePicker value={time} onChange={setTime} now={now} isFree={counter !== null} />
        {isLate && <XLine error>That time has passed. Choose a later one.</XLine>}
        {!isLate && time.choice === 'pick' && <XLine>{when}</XLine>}
      </Section>
      {counter === null && onRoom && (
        <Section title="Who">
          <View style={styles.chips}>
            {roomsOutsideCouples(allRooms).map((one) => (
              <XChip
                key={one.id}
                label={titleOf(one, connections)}
                picked={one.id === room.id}
                onPress={() => onRoom(one.id)}
              />
            ))}
          </View>
        </Section>
      )}
      {counter === null && members.length > 1 && (
        <Section title={onRoom ? 'Who in it' : 'Who'}>
          <View style={styles.chips}>
            {members.map(({ userId, name }) => (
              <XChip key={userId} label={name} picked={picked.includes(userId)} onPress={() => toggle(userId)} />
            ))}
          </View>
        </Section>
      )}
      {counter === null && (
        <GlassList style={styles.section}>
          <SwitchRow
            glyph="ring"
            label="Call everyone when it starts"
            hint="Everyone's phone gets a notification at the start time."
            value={wish.ringEveryone}
            onChange={(ringEveryone) => setWish({ ...wish, ringEveryone })}
          />
          <SwitchRow
            glyph="repeat"
            label="Repeat every week"
            hint="Same day and time every week."
            value={wish.weekly}
            onChange={(weekly) => setWish({ ...wish, weekly })}
            last
          />
        </GlassList>
      )}
      {error !== null && <XLine error>{error}</XLine>}
      {isPair && counter === null && (
        <DText s="body.sm" color={p.muted} style={styles.section}>
          {who} accepts it first.
        </DText>
      )}
    </Frame>
  );
}

/**
 * A direct room goes by the name of the connection that shares its id, with a general phrase when
 * none is found. Other rooms carry their own name.
 */
function titleOf({ id, kind, name }: Room, connections: readonly Connection[]): string {
  if (kind !== 'direct') return name;
  return connections.find(({ roomId }) => roomId === id)?.name ?? 'Just the two of you';
}

/**
 * The third choice appears under the same condition by which Schedule and Sheet admit 'watch', so
 * the selected value is always among the items. Change them together.
 */
const kindsFor = (room: Room): { key: CallPlan['kind']; label: string }[] => [
  { key: 'audio', label: 'Audio' },
  { key: 'video', label: 'Video' },
  ...(isCouple(room) ? [{ key: 'watch' as const, label: 'Watch together' }] : []),
];

/**
 * Lowers only a leading "To", so "Tomorrow at 19:00" becomes "tomorrow at 19:00", while "Saturday
 * at 08:30" keeps its capital.
 */
const inSentence = (when: string) => when.replace(/^To/, 'to');

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.section}>
    <XKicker>{title}</XKicker>
    {children}
  </View>
);

type FrameProps = { title: string; now: Date; onClose: () => void; foot: ReactNode; children: ReactNode };

/** A sheet over what it plans for. A press beside it closes it. */
function Frame({ title, now, onClose, foot, children }: FrameProps) {
  const { p, page } = useChatx();
  const { top, bottom } = useSafeAreaInsets();
  // The faint title and time at the top are hidden from screen readers. The foot stands outside
  // the ScrollView, so the button stays in view however long the choices get, and its padding adds
  // the bottom inset to clear the system's edge.
  return (
    <ChatxStage extraOrb>
      <View style={{ height: top + ABOVE }}>
        <View aria-hidden style={[styles.behind, { paddingTop: top + space.g18 }]}>
          <Kicker numberOfLines={1}>{`${weekdayName(now)} · ${clockOf(now.toISOString())}`}</Kicker>
          <DText s="title.screen" numberOfLines={1}>
            {title}
          </DText>
        </View>
        <Beside onPress={onClose} />
      </View>
      <Enter style={[styles.sheet, { backgroundColor: page, borderColor: p.hair.soft }]}>
        <View style={[styles.grabber, { backgroundColor: p.hair.base }]} />
        <ScrollView contentContainerStyle={styles.content} showsVerticalScrollIndicator={false}>
          {children}
        </ScrollView>
        <View style={[styles.foot, { paddingBottom: bottom + space.g16 }]}>{foot}</View>
      </Enter>
      <WayOut onPress={onClose} />
    </ChatxStage>
  );
}

/**
 * Height left free above the sheet, before the top inset is added: with an inset of 47 the strip
 * is 253 high. Being read only at render, it may stand below Frame.
 */
const ABOVE = 206;

/**
 * The sheet runs down to the bottom of the screen, so it has no border there and is rounded only
 * at the top.
 */
const styles = StyleSheet.create({
  behind: { paddingHorizontal: space.gutter, gap: space.g8, opacity: 0.35 },
  sheet: { flex: 1, borderWidth: 1, borderBottomWidth: 0, borderTopLeftRadius: 30, borderTopRightRadius: 30 },
  grabber: { alignSelf: 'center', width: 36, height: 4, marginTop: space.g10, borderRadius: radius.pill },
  content: { paddingTop: space.g16, paddingHorizontal: space.gutter, paddingBottom: space.g16 },
  foot: { paddingTop: space.g12, paddingHorizontal: space.gutter },
  section: { marginTop: xs.section },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g8, marginTop: space.g10 },
});
