/*
 * Offers states of the export as components without props, each to be looked at by itself. All but
 * the last open the real screen on a stage with faked answers, so the state comes about through
 * the screen's own reading. The last draws the cards from fixed props, with no export running.
 */
import type { ComponentProps } from 'react';
import { Opened } from '@/circles/opened.fake';
import { PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { LookPage } from '@/testing/lookPage';
import { Problem, Progress, Ready } from './cards';
import { ExportScreen } from './ExportScreen';

const KINDS = ['photo', 'video', 'voice', 'file', 'text'];
/**
 * Never settles, which holds the screen at reading.
 */
const never = () => new Promise(() => {});
const fails = () => {
  throw new TypeError('Failed to fetch');
};

/**
 * The kinds go round by index: 24 messages of the five kinds make five each of the first four and
 * four texts.
 */
const messages = (count: number, kinds = KINDS) =>
  Array.from({ length: count }, (_, n) => ({
    id: `${n}`,
    kind: kinds[n % kinds.length],
    media_path: 'room/user/file',
    created_at: `2025-03-07T09:00:00.${1000 + n}Z`,
  }));

/** The newest messages first, as many as are asked for. */
const chatOf = (count: number, kinds?: string[]) => {
  // Made once for each `chatOf`, and `splice` takes every page off its front. The next request
  // therefore goes on where the last one ended, whatever cursor it carries, and a chat that is
  // used up answers with an empty page.
  const all = messages(count, kinds);
  return ({ url }: { url: URL }) => all.splice(0, Number(url.searchParams.get('limit')));
};

type Stage = Omit<ComponentProps<typeof PeopleStage>, 'children'>;
const family = circleOf(1, 'Family');
const walkers = circleOf(2, 'The people who walk on Sunday mornings, and whoever comes along');
/**
 * A chat of two, so its title comes from the other person in `people`.
 */
const noor = circleOf(3, '', 'direct');
const people = [
  { member_id: idOf(101), user_id: ME, display_name: 'Ines', is_self: true },
  { member_id: idOf(102), user_id: idOf(2), display_name: 'Noor', is_self: false },
];

/**
 * The order of the spreads matters: `answers` can replace the people, and `stage` comes last so
 * that it can replace even the rooms.
 */
const opened = (room: { id: string }, answers: Stage['answers'], stage: Stage = {}) => (
  <PeopleStage rooms={[family, walkers, noor]} answers={{ constellation_people: () => people, ...answers }} {...stage}>
    <Opened by={{ id: room.id }}>
      <ExportScreen />
    </Opened>
  </PeopleStage>
);

export const Choice = () => opened(noor, { messages: chatOf(24) });
export const ChoiceOfLongChat = () => opened(walkers, { messages: chatOf(20_000) });
export const ChoiceWithoutFiles = () => opened(family, { messages: chatOf(1, ['text']) });
export const Reading = () => opened(family, { messages: never });
export const ReadFailed = () => opened(family, { messages: fails });
/**
 * This id is in none of the three rooms, so the screen says that the chat isn't one of the user's.
 */
export const Elsewhere = () => opened({ id: idOf(99) }, {});
export const RoomsFailed = () => opened(family, {}, { rooms: [], lists: 'failed' });

const none = () => {};
/**
 * The size is 50 × 1024 × 1024 bytes.
 */
const file = { uri: '', name: '', bytes: 52_428_800, messages: 1, left: { limit: 0, refused: 0, failed: 0 } };

export const Stages = () => (
  <LookPage>
    <Progress progress={{ stage: 'media', done: 13, total: 40 }} onCancel={none} />
    <Progress progress={{ stage: 'packing' }} onCancel={none} />
    <Problem warn line="The export could not be made. Try again." onRetry={none} />
    <Ready file={file} />
    <Ready file={{ ...file, messages: 20_000, left: { limit: 12, refused: 1, failed: 3 } }} />
  </LookPage>
);
