/*
 * Feeds small chats to `createLines` and checks the lines that come back. `person`, `message` and
 * `chat` fill in a room member, a stored message and the whole input, so that a test names just
 * what matters to it. Some tests take a new maker through `lines`; others keep one maker over
 * several calls, since what it remembers between them is then under test. Ada is the user
 * throughout, and noon of the second day is the present.
 */
import { expect, it } from 'vitest';
import { type Message, toMessage } from '@/backend/models/message';
import type { Raw } from '@/backend/models/fields';
import type { RoomPerson } from '@/rooms/room';
import { type Chat, createLines, type MessageLine } from './threadLines';

/**
 * Both ids derive from the name, so 'Noor' here and 'Noor' as the sender of a message meet as
 * `Noor-member` and `Noor-id`.
 */
const person = (name: string, isSelf = false): RoomPerson => ({
  memberId: `${name}-member`,
  userId: `${name}-id`,
  name,
  tone: 'sage',
  role: 'member',
  isSelf,
});
const people = [person('Ada', true), person('Noor'), person('Sam')];
/**
 * `chat` sets the present to `NEXT`, which makes `DAY` yesterday in the labels.
 */
const [DAY, NEXT] = ['2027-01-01', '2027-01-02'];

/**
 * The id doubles as the body, and `at` goes down to the minute, as the seconds are added here.
 * `row` is spread last, so a test can replace any of these fields.
 */
const message = (id: string, at: string, by: string, row: Raw<'messages'> = {}): Message =>
  toMessage({
    id,
    kind: 'text',
    body: id,
    created_at: `${at}:00`,
    sender_member_id: `${by}-member`,
    sender_user_id: `${by}-id`,
    ...row,
  });

const nobody = new Set<string>();

const chat = (messages: Message[], more: Partial<Chat> = {}): Chat => ({
  messages,
  outbox: [],
  people,
  receipts: [],
  me: 'Ada-id',
  roomKind: 'friends',
  isAdmin: false,
  blocked: nobody,
  hidden: [],
  signed: new Map(),
  flares: [],
  plans: [],
  today: new Date(`${NEXT}T12:00`),
  ...more,
});

/**
 * A new maker for each call, so nothing is remembered from an earlier one. The cast holds as long
 * as the outbox is empty.
 */
const lines = (given: Chat) => createLines()(given) as MessageLine[];

it('draws each kind of message as its own line, whatever is missing from it', () => {
  // The two flares differ in whom they ask and in the answer: f1 still waits for Ada, f2 has been
  // answered by Sam.
  const flare = { kind: 'free_to_talk', fromMember: 'Noor-member', createdAt: null, answeredAt: null } as const;
  const drawn = lines(
    chat(
      [
        message('hello', `${DAY}T10:00`, 'Noor'),
        message('mine', `${DAY}T10:01`, 'Ada', { reply_to: 'hello' }),
        message('old', `${DAY}T10:02`, 'Ada', { reply_to: 'unknown' }),
        message('gone', `${DAY}T10:03`, 'Sam', { deleted_at: `${DAY}T11:00:00` }),
        message('photo', `${DAY}T10:04`, 'Sam', { kind: 'photo', media_path: 'a.jpg' }),
        message('note', `${DAY}T10:05`, 'Lee', { kind: 'voice', media_path: 'b.mp4', body: '65' }),
        message('asked', `${DAY}T10:06`, 'Noor', { kind: 'flare', flare_id: 'f1' }),
        message('answered', `${DAY}T10:07`, 'Ada', { kind: 'flare', flare_id: 'f2' }),
        message('plan', `${DAY}T10:08`, 'Noor', { kind: 'card', body: 'Friday?' }),
        message('said', `${DAY}T10:09`, 'Noor', { kind: 'system', body: 'Noor joined' }),
        message('new', `${DAY}T10:10`, 'Noor', { kind: 'hologram' }),
        message('bare', `${DAY}T10:11`, 'Noor', { kind: 'photo' }),
        message('🎉🎉', `${DAY}T10:12`, 'Ada'),
      ],
      {
        signed: new Map([['a.jpg', 'https://a']]),
        flares: [
          { ...flare, id: 'f1', toMember: 'Ada-member', answer: null },
          { ...flare, id: 'f2', toMember: 'Sam-member', answer: 'In ten' },
        ],
      },
    ),
  );
  // The rows stand in the order of the messages above, and just the named fields are compared. Lee
  // isn't among the people, hence '?', and b.mp4 has no signed address, hence the null `uri`. The
  // voice body '65' is 65 seconds, drawn as 1:05.
  expect(drawn.map(({ row }) => row)).toMatchObject([
    { kind: 'received', name: 'Noor', body: 'hello', meta: '10:00' },
    { kind: 'sent', quote: { who: 'Noor', text: 'hello' } },
    { kind: 'sent', quote: { who: 'Earlier message', text: 'Tap to find it' } },
    { kind: 'deleted', body: 'Sam deleted this message', self: false },
    { kind: 'photo', uri: 'https://a', from: { who: 'S', name: 'Sam' } },
    { kind: 'voice', who: '?', length: '1:05', self: false, uri: null },
    { kind: 'flare', from: 'Noor', title: 'Free to talk?' },
    { kind: 'card', title: 'Free to talk?', body: 'Sam answered: In 10 minutes', meta: 'You · 10:07' },
    { kind: 'card', title: 'Plan', body: 'Friday?', meta: 'Noor · 10:08' },
    { kind: 'notice', body: 'Noor joined' },
    { kind: 'system', who: 'N', body: "Noor sent something this version of Velmora can't show · 10:10" },
    { kind: 'system' },
    { kind: 'expression', body: '🎉 🎉', self: true },
  ]);
});

it('knows whoever has left and come back by their earlier messages', () => {
  // The member id differs from the one in `people` while the user id stays the same, so the sender
  // can be matched by user id alone.
  const before = (id: string, by: string, row: Raw<'messages'>) =>
    message(id, `${DAY}T10:00`, by, { sender_member_id: `${by}-before`, ...row });
  const film = { kind: 'video', media_path: 'a.mp4' };
  const drawn = lines(
    chat([before('a', 'Ada', film), before('b', 'Noor', film), before('c', 'Noor', { reply_to: 'a' })]),
  );
  expect(drawn.map(({ row }) => row)).toMatchObject([
    { kind: 'video', from: undefined },
    { kind: 'video', from: { who: 'N', name: 'Noor' } },
    { kind: 'received', name: 'Noor', quote: { who: 'You', text: 'A video' } },
  ]);
});

it('stands what one person sends together, unless a day, a pause or a hidden message lies between', () => {
  // 'b' follows 'a' by two minutes and joins it. 'c' opens a new day, 'd' is hidden below, 'e'
  // comes right after the hidden one, and 'f' comes 18 minutes after 'e', so each of these four
  // stands first.
  const given = [
    message('a', `${DAY}T23:50`, 'Noor'),
    message('b', `${DAY}T23:52`, 'Noor'),
    message('c', `${NEXT}T00:00`, 'Noor'),
    message('d', `${NEXT}T00:01`, 'Noor'),
    message('e', `${NEXT}T00:02`, 'Noor'),
    message('f', `${NEXT}T00:20`, 'Noor'),
  ];
  // The hidden message keeps its place in the result: six messages still give six lines.
  const drawn = lines(chat(given, { hidden: ['d'] }));
  expect(drawn.map(({ first }) => first)).toEqual([true, false, true, true, true, true]);
  expect(drawn.map(({ day }) => day)).toEqual(['Yesterday', null, 'Today', null, null, null]);
});

it('shows how far the user’s own have come, and under the newest of a circle who has read it', () => {
  const given = [message('a', `${NEXT}T10:00`, 'Ada'), message('b', `${NEXT}T10:10`, 'Ada')];
  // `at` is an index into `given`; the person has received and read up to that message.
  const upTo = (name: string, at: number) => {
    const cursor = { at: given[at]?.createdAt ?? '', id: given[at]?.id ?? '' };
    return { userId: `${name}-id`, joinedAt: null, delivered: cursor, read: cursor, withheld: [] };
  };
  // Noor has read both messages, Sam just the first. So 'a' is 'read', while 'b' stays at 'sent'
  // although Noor has read it, and the mark under 'b' names her alone.
  const receipts = [upTo('Noor', 1), upTo('Sam', 0)];
  const inCircle = lines(chat(given, { receipts }));
  expect(inCircle.map(({ tick }) => tick)).toEqual(['read', 'sent']);
  expect(inCircle.map(({ readBy }) => readBy?.line)).toEqual([undefined, 'Read by Noor']);
  // With two people the tick tells enough: `readBy` stays null even on the newest.
  const alone = lines(chat(given, { receipts: [upTo('Noor', 1)], roomKind: 'direct' }));
  expect(alone.map(({ tick, readBy }) => [tick, readBy])).toEqual([
    ['read', null],
    ['read', null],
  ]);
});

it('puts what is unsent after the last message, under today where that is older', () => {
  const item = { localId: 'x', body: 'soon', at: `${NEXT}T12:00:00Z`, state: 'sending' as const };
  // Dropping the first line leaves those of the outbox. The second item is a copy because the
  // maker remembers lines by object, and it needs its own `localId` for its own key.
  const after = (last: Message) => createLines()(chat([last], { outbox: [item, { ...item, localId: 'y' }] })).slice(1);
  expect(after(message('a', `${DAY}T10:00`, 'Ada'))).toMatchObject([
    { key: 'out-x', day: 'Today', first: true, row: { kind: 'sent', pending: 'sending' } },
    { key: 'out-y', day: null, first: false },
  ]);
  // The last message is Ada's and from today, so the unsent ones continue her run and need no day
  // above them.
  expect(after(message('a', `${NEXT}T10:00`, 'Ada'))).toMatchObject([{ day: null, first: false }, { first: false }]);
});

it('draws a photo by its small picture, once that has an address', () => {
  const linesOf = createLines();
  const photo = { kind: 'photo', media_path: 'a.jpg', media_thumb_path: 'a.jpg.thumb.jpg' };
  const given = [message('a', `${NEXT}T10:00`, 'Noor', photo)];
  // This first pass makes a row without an address and remembers it. The second gets the same
  // message object, so the row changes only because the address counts among what it was made
  // from.
  linesOf(chat(given));
  expect(linesOf(chat(given, { signed: new Map([['a.jpg.thumb.jpg', 'https://a']]) }))[0]?.row).toMatchObject({
    uri: 'https://a',
    cacheKey: 'media/a.jpg.thumb.jpg',
  });
});

it('makes the same lines step by step as at once', () => {
  const older = message('a', `${DAY}T23:59`, 'Noor');
  // `first` and `second` keep their identity through the steps, which is how the maker recognises
  // what hasn't changed.
  const [first, second] = [message('b', `${NEXT}T10:00`, 'Noor'), message('c', `${NEXT}T10:01`, 'Ada')];
  const reply = message('d', `${NEXT}T10:02`, 'Ada', { reply_to: 'b' });
  // A copy with the same id: a changed message must be a new object to be noticed. The reply 'd'
  // stays the same object, yet its quote has to follow the deletion.
  const gone = { ...first, deletedAt: `${NEXT}T10:05:00Z` };
  const late = message('e', `${NEXT}T10:00`, 'Noor');
  const read = { at: second.createdAt, id: second.id };
  const start = chat([first, second]);
  const linesOf = createLines();
  // Each step is laid over `start`, not over the step before, so one that names no receipts or
  // hidden messages goes back to the same empty arrays. That lets the maker take over unchanged
  // lines: adding 'd' keeps two lines, and putting 'e' in second place keeps one.
  for (const change of [
    {},
    { messages: [first, second, reply] },
    { messages: [first, late, second, reply] },
    { messages: [gone, late, second, reply] },
    {
      messages: [older, gone, late, second, reply],
      receipts: [{ userId: 'Noor-id', joinedAt: null, delivered: read, read, withheld: [] }],
    },
    { messages: [older, late, second] },
    { messages: [older, late, second], hidden: ['e'] },
    { messages: [] },
  ]) {
    const next = { ...start, ...change };
    // Compares by value with a new maker, which has nothing to take over.
    expect(linesOf(next)).toEqual(createLines()(next));
  }
});

it('keeps the lines that an arrival doesn’t touch, so that they need not be drawn again', () => {
  const linesOf = createLines();
  const given = [message('a', `${NEXT}T10:00`, 'Noor'), message('b', `${NEXT}T10:01`, 'Sam')];
  const before = linesOf(chat(given));
  // `chat` builds new arrays for receipts, flares and the like, so the maker goes through every
  // message again here. The old lines survive because their contents compare equal.
  const after = linesOf(chat([...given, message('c', `${NEXT}T10:02`, 'Sam')]));
  // Compares identity, not content, since an equal copy would still be drawn again.
  expect(after.slice(0, 2).map((line, index) => line === before[index])).toEqual([true, true]);
});
