/*
 * Shows the info of a person and of a circle in fixed states, one exported component for each
 * state. Contact and Circle put the real screens on an InfoStage, and the exports differ just in
 * the people, room, shared facts and answers they pass down.
 */
import type { ComponentProps } from 'react';
import type { RoomMember } from '@/rooms/room';
import { CircleInfo } from './CircleInfo';
import { ContactInfo } from './ContactInfo';
import { chat, circle, ines, InfoStage, maximiliana, noor, sam } from './info.fake';

/**
 * A promise that never settles, so whatever waits for it stays in its loading state for as long as
 * it is looked at.
 */
const never = () => new Promise(() => {});
const failing = () => Promise.reject(new Error('broken'));
/**
 * Worked out once, when the module loads; a page left open for more than an hour would no longer
 * show a pause.
 */
const inAnHour = new Date(Date.now() + 3_600_000).toISOString();
const place = { place_label: 'Alfama', distance_m: 2600, glow: 'steady' };

type Shown = Omit<ComponentProps<typeof InfoStage>, 'children'>;

/**
 * The default room is the direct chat; Stranger passes the circle instead.
 */
const Contact = ({ them = noor, room = chat, ...stage }: Shown & { them?: RoomMember; room?: typeof chat }) => (
  <InfoStage members={[ines, them]} {...stage}>
    <ContactInfo room={room} them={them} />
  </InfoStage>
);

const Circle = ({ isAdmin = true, ...stage }: Shown & { isAdmin?: boolean }) => {
  const members = [{ ...ines, isAdmin }, noor, sam, maximiliana];
  // `can_manage` follows `isAdmin`, so Member may use Watch but not decide who else does.
  const control = { mode: 'chosen', chosen: [noor.userId], can_control: true, can_manage: isAdmin, applies: true };
  return (
    <InfoStage members={members} answers={{ watch_control_state: () => [control] }} {...stage}>
      <CircleInfo room={{ ...circle, isAdmin }} members={members} />
    </InfoStage>
  );
};

export const Chat = () => (
  <Contact
    shared={place}
    answers={{
      birthday_of: () => [{ month: 2, day: 29, year: null }],
      message_stars: () => [],
      chat_prefs: () => [{ muted: true, cleared_before: null }],
    }}
  />
);
export const ChatLoading = () => (
  <Contact
    answers={{
      constellation_ledger: never,
      chat_prefs: never,
      memberships: never,
      messages: never,
      birthday_of: never,
      blocks: never,
    }}
  />
);
export const ChatFailed = () => (
  <Contact answers={{ constellation_ledger: failing, messages: failing, memberships: failing, blocks: failing }} />
);
export const Paused = () => <Contact shared={{ dark_until: inAnHour }} />;
export const Blocked = () => <Contact shared={place} answers={{ blocks: () => [{ blocked_id: noor.userId }] }} />;
export const Stranger = () => <Contact them={maximiliana} room={circle} shared={{ sharesPlace: false }} />;

export const Admin = () => <Circle />;
export const Member = () => <Circle isAdmin={false} />;
