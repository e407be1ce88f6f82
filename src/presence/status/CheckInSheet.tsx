/*
 * Lets the user pick a check-in, a circle and people in it, and sends it to them. `CheckInSheet`
 * works out the circles from the route's parameters, then either redirects to the couple's room or
 * hands over to `CheckIn`, which holds the choice. The circle and the picked people are derived on
 * each drawing: from `choice` once there is one, before that from the parameters. When everybody
 * was reached the sheet closes; otherwise it stays open with only the missed ones picked, so that
 * the next press goes to them alone.
 */
import { Redirect, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { sendFlares } from '@/backend/data/checkIns';
import { createIds } from '@/backend/data/storeOnce';
import { answersLine, FLARE_TITLE, type FlareKind, type FlareResult } from '@/backend/models/checkIns';
import { joinNames } from '@/joinNames';
import { screenReader } from '@/platform/keys/screenReader';
import type { Room, RoomPerson } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { useBack } from '@/ui/back';
import { IconHeart, IconHome, IconPhone } from '@/ui/dev2/icons';
import type { Icon } from '@/ui/icon';
import { useBusy } from '@/ui/useBusy';
import { AskCard } from './AskCard';
import { checkInsFor, composerRooms } from './checkInRooms';
import { Recipients } from './Recipients';
import { RoomChoices } from './RoomChoices';
import { SheetFoot } from './SheetFoot';
import { StatusSheet } from './StatusSheet';
import { FieldKicker, SheetLine } from './texts';
import { useRoomPeople } from './useRoomPeople';

const ICONS: Partial<Record<FlareKind, Icon>> = { home_safe: IconHome, free_to_talk: IconPhone };

/**
 * Worked out once, when the module loads. A kind without an icon of its own gets the heart.
 */
const QUESTIONS = checkInsFor('friends').map((kind) => ({
  key: kind,
  title: FLARE_TITLE[kind],
  answers: answersLine(kind),
  icon: ICONS[kind] ?? IconHeart,
}));

/** Asks people of one circle how they are. Couples do that in their own room. */
export function CheckInSheet() {
  const asked = useLocalSearchParams<{ room?: string; to?: string }>();
  const { allRooms, connections } = useRooms();
  const rooms = composerRooms(allRooms, asked.room, connections);
  // `CheckIn` is a component of its own, so none of its state or loading starts when the user is
  // sent on from here.
  if (rooms.toCouple) return <Redirect href={{ pathname: '/couples', params: { place: 'chat' } }} />;
  return <CheckIn {...rooms} to={asked.to} />;
}

type Props = {
  rooms: Room[];
  /** The circle to begin with. */
  start: Room | null;
  /** The member to begin with. */
  to: string | undefined;
};

/** Who is picked in the chosen circle, and whom the last check-in didn't reach. */
type Choice = { roomId: string; picked: readonly string[]; missed: readonly FlareResult[] };

function CheckIn({ rooms, start, to }: Props) {
  const [kind, ask] = useState<FlareKind | null>(null);
  const [isChanging, change] = useState(false);
  // Null until the user presses a person or changes the circle, or a sending misses somebody. Till
  // then `start` and `to` count.
  const [choice, choose] = useState<Choice | null>(null);
  // Made once for as long as the sheet is open, so a second try hands `sendFlares` the same
  // `withId` as the first.
  const [withId] = useState(createIds);
  const leave = useBack().go;

  // Falls back to `start` also when the chosen circle is no longer among the rooms.
  const room = rooms.find(({ id }) => id === choice?.roomId) ?? start;
  const { people, error, loading } = useRoomPeople(room?.id ?? null);
  // A choice counts only in the circle it was made in. If `room` has fallen back to another one,
  // the picks are dropped and `to` applies again.
  const { picked, missed } =
    choice && choice.roomId === room?.id ? choice : { picked: to === undefined ? [] : [to], missed: [] };
  // `picked` can name members who aren't loaded yet or have left. Only those found in `people` are
  // sent to, so with `to` given the button still stays disabled until the people are there.
  const targets = people.filter(({ memberId }) => picked.includes(memberId));

  const { busy, press } = useBusy(async () => {
    if (!room || !kind) return;
    const results = await sendFlares(room.id, room.memberId, kind, FLARE_TITLE[kind], targets, withId);
    const failed = results.filter(({ ok }) => !ok);
    if (failed.length === 0) {
      screenReader.announce('Check-in sent');
      return leave();
    }
    // Sent to A, B and C with only B failing, this leaves B picked and B's result in `missed`.
    const left = { roomId: room.id, picked: failed.map(({ memberId }) => memberId), missed: failed };
    // Asks for the latest choice, because `choice` here is the one from when the button was
    // pressed. If that is still null, the user hasn't moved on, and `left` is taken.
    choose((latest) => (latest && latest.roomId !== room.id ? latest : left)); // they may be at another circle by now
  });

  // Takes the member out if that makes the list shorter, and adds them otherwise: from [a, b],
  // pressing b gives [a] and pressing c gives [a, b, c]. `missed` is carried along, so what failed
  // stays shown while the picks change.
  function toggle(roomId: string, memberId: string) {
    const others = picked.filter((id) => id !== memberId);
    choose({ roomId, missed, picked: others.length < picked.length ? others : [...picked, memberId] });
  }

  return (
    <StatusSheet
      top={70}
      title="Send a check-in"
      sub="They answer with one tap."
      onClose={leave}
      footer={
        <SheetFoot
          top={16}
          label={sendLabel(kind, targets)}
          disabled={!kind || !targets.length}
          busy={busy}
          onPress={press}
        />
      }
    >
      <FieldKicker>Ask</FieldKicker>
      <AskCard items={QUESTIONS} value={kind} onChange={ask} />
      {room ? (
        <>
          <FieldKicker right={rooms.length > 1 ? 'Change' : undefined} onRight={() => change(!isChanging)}>
            {`To · ${room.name}`}
          </FieldKicker>
          {isChanging && (
            <RoomChoices
              rooms={rooms}
              value={room.id}
              onChange={(roomId) => {
                // Pressing the current circle only closes the list and keeps the picks. Another
                // circle starts empty, since member ids belong to one circle.
                if (roomId !== room.id) choose({ roomId, picked: [], missed: [] });
                change(false);
              }}
            />
          )}
          <Recipients
            roomId={room.id}
            people={people}
            picked={picked}
            missed={missed}
            onPress={(memberId) => toggle(room.id, memberId)}
          />
          {loading && <SheetLine>Loading the people in this circle…</SheetLine>}
          {error && <SheetLine warn>{error}</SheetLine>}
          {!loading && !error && people.length === 0 && <SheetLine>Nobody else is in this circle yet.</SheetLine>}
        </>
      ) : (
        <NoCircle />
      )}
    </StatusSheet>
  );
}

/**
 * Up to two people are named, from three on they are counted: 'Send to 3 people'. The first line
 * covers the same cases in which the button is disabled.
 */
function sendLabel(kind: FlareKind | null, targets: readonly RoomPerson[]): string {
  if (!kind || targets.length === 0) return 'Pick a check-in and who it goes to';
  return `Send to ${targets.length > 2 ? `${targets.length} people` : joinNames(targets.map(({ name }) => name))}`;
}

/** There is none to ask, or none is known yet. */
function NoCircle() {
  // The advice to start or join a circle waits until the circles were loaded without failure;
  // before that, having none is not certain.
  const { loaded, failed, refresh } = useRooms();
  return (
    <>
      <FieldKicker right={failed ? 'Try again' : undefined} onRight={() => void refresh()}>
        To
      </FieldKicker>
      {failed && <SheetLine warn>We couldn't load your circles.</SheetLine>}
      {!loaded && <SheetLine>Loading your circles…</SheetLine>}
      {loaded && !failed && <SheetLine>To send a check-in, start or join a circle first.</SheetLine>}
    </>
  );
}
