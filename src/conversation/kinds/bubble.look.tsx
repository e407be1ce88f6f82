/*
 * Holds sample lines for the chat's bubbles and exports components that show them in groups.
 * `Lines` hands each sample to `Bubble`, `Games` feeds `GamePill` directly, and `Chat` gives both
 * the same scrolling column. The samples need no server for their pictures, which are data URIs,
 * and their handlers do nothing. Some groups are cut from others by position, so the order within
 * the arrays matters.
 */
import { type ComponentProps, type ReactNode, useState } from 'react';
import { ScrollView } from 'react-native';
import { serverNow } from '@/backend/client/serverClock';
import type { GameKind } from '@/backend/models/game';
import type { GameSnapshot, HeldSnapshot } from '@/backend/models/gameSnapshot';
import type { InviteCard, InviteState } from '@/backend/models/inviteCard';
import { PeopleStage } from '@/circles/people/people.fake';
import type { ExpressionLine } from '@/expressions/expression';
import type { LineSender } from '@/rooms/lineSender';
import { Bubble } from './Bubble';
import type { BubbleLine } from './bubbleLine';
import { GamePill } from './GamePill';

/**
 * Given as a handler where its mere presence changes what is drawn, such as the button role of a
 * photo with `onOpen`.
 */
const none = () => {};
const meta = '14:30';
const ada: LineSender = { who: 'A', tone: 'sage', name: 'Ada' };
/**
 * Long enough to show what becomes of a name that doesn't fit its row.
 */
const ben: LineSender = { who: 'B', tone: 'rose', name: 'Benedikt Alexander von und zu Hohenstein' };
/**
 * Keyed by the ids that the invitation and game cards use. `LineSender` may lack a name, hence the
 * fallback.
 */
const names = { ada: 'Ada', ben: ben.name ?? '' };
/**
 * Wraps over several rows and ends in a link, so it shows both the room kept for the time and the
 * link handling.
 */
const long = 'We could meet at the old harbour, where the ferries leave. See https://example.com/harbour?from=chat';
const quote = { who: 'Ada', text: 'Where shall we meet? I could come to the harbour, or to the station' };

/** A picture without a server. */
const photo = (width: number, height: number) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">` +
      '<rect width="100%" height="100%" fill="#7db7e8"/><circle cx="50%" cy="40%" r="60" fill="#fff3b0"/></svg>',
  )}`;

/**
 * Some entries leave `body` or `meta` empty, to show the layout without them.
 */
export const Notices = () => (
  <Lines
    all={[
      { m: { kind: 'notice', body: 'Ada changed the name to Sunday lunch with everybody who is in town' } },
      { m: { kind: 'countdown', body: '12 days until the wedding', days: 12 } },
      { m: { kind: 'call', body: 'You called Ada · Voice call · 12 min · 9:41', icon: 'outgoing', missed: false } },
      { m: { kind: 'call', body: 'Ada called you · Video call · 1 h 2 min · 9:41', icon: 'incoming', missed: false } },
      { m: { kind: 'call', body: 'You missed a call from Ada · Voice call · 9:41', icon: 'missed', missed: true } },
      { m: { kind: 'card', title: 'Home safe?', body: 'Waiting for Ada to answer', meta } },
      { m: { kind: 'card', title: 'A call was planned', body: '', meta: '' } },
      { m: { kind: 'deleted', body: 'Ada deleted this message', self: false, meta } },
      { m: { kind: 'deleted', body: 'You deleted this message', self: true, meta: '' } },
      { m: { kind: 'system', who: 'A', body: "Ada sent something this version of Velmora can't show · 14:30" } },
    ]}
  />
);

/**
 * Only the other person's emoji gets a `from`; for the user's own, `false` is spread, which adds
 * no key.
 */
const emoji = (self: boolean): ExpressionLine => ({
  kind: 'expression',
  what: { type: 'emoji', glyphs: ['😀'] },
  self,
  meta,
  body: '😀',
  ...(!self && { from: ada }),
});
/**
 * `as const` keeps `kind` as the literal 'file'. Widened to a string, it would no longer match a
 * member of `BubbleLine` where it is spread below.
 */
const file = {
  kind: 'file',
  name: 'Harbour plan.pdf',
  size: '2.4 MB',
  tag: 'PDF',
  label: 'Harbour plan.pdf',
  meta,
} as const;
const video = { kind: 'video', thumb: photo(640, 360), length: '0:42', meta } as const;

/**
 * `Outlined` takes the entries at 1 to 4 from here, so a line put in before them changes that
 * group too.
 */
const attachments: Line[] = [
  { m: emoji(false), showName: true, onWho: { label: 'Ada: contact info', open: none }, avatarUri: photo(300, 300) },
  { m: emoji(true), tick: 'read', starred: true },
  { m: { ...file, from: ada }, starred: true },
  { m: file, tick: 'delivered' },
  { m: { ...file, pending: 'sending', progress: 0.4 } },
  { m: { ...video, from: ben } },
  { m: video, tick: 'read' },
];
/**
 * The sixty letters without a space show how a word wider than the bubble breaks. The three
 * received lines have to stay first, as `Outlined` skips them with `slice(3)`.
 */
const words: Line[] = [
  { m: { kind: 'received', ...ada, name: 'Ada', body: 'Hi', meta }, showName: true },
  { m: { kind: 'received', ...ada, name: 'Ada', body: long, meta, quote }, first: false, starred: true },
  { m: { kind: 'received', ...ben, name: names.ben, body: 'A'.repeat(60), meta }, showName: true },
  { m: { kind: 'sent', body: 'Yes', meta }, tick: 'sent' },
  { m: { kind: 'sent', body: long, meta, quote }, first: false, tick: 'read', starred: true },
  { m: { kind: 'quoted', who: 'Ada', quote: 'Coffee?', body: 'In ten minutes', meta }, tick: 'delivered' },
  { m: { kind: 'sent', body: 'On my way', meta, pending: 'sending' } },
  { m: { kind: 'sent', body: 'Are you there?', meta, pending: 'failed' } },
];
/**
 * The address is that of a tiny picture: it fills `uri`, but there is no sound behind it to play.
 */
const note = { kind: 'voice', who: 'A', tone: 'sage', length: '0:12', peaks: null, meta, uri: photo(1, 1) } as const;
/**
 * Has a wide photo, a very tall one and one without an address. `Outlined` picks the user's own
 * two voice notes by their places, 4 and 5.
 */
const media: Line[] = [
  { m: { kind: 'photo', uri: photo(800, 600), meta, from: ada }, showName: true },
  { m: { kind: 'photo', uri: photo(600, 1600), meta }, tick: 'read', starred: true, onOpen: none },
  { m: { kind: 'photo', uri: null, meta, pending: 'sending' } },
  { m: { ...note, self: false, name: 'Ada' }, starred: true },
  { m: { ...note, self: true }, tick: 'read' },
  { m: { ...note, self: true, pending: 'failed' } },
  { m: { kind: 'sticker', meta }, starred: true },
];
const checkIn = { kind: 'flare', from: 'Ada', title: 'Home safe?', flareId: 'f', flareKind: 'home_safe' } as const;
/**
 * `answered` in `CheckIns` repeats one of these word for word.
 */
const answers = ['Home now', 'On my way', 'Later'];

export const Attachments = () => <Lines all={attachments} />;
export const Words = () => <Lines all={words} />;
export const Media = () => <Lines all={media} />;
/**
 * Shows a choice of the lines above with `invert` set: four attachments, the five words from "Yes"
 * on and two voice notes, eleven in all.
 */
export const Outlined = () => (
  <Lines invert all={[...attachments.slice(1, 5), ...words.slice(3), ...media.slice(4, 6)]} />
);
export const CheckIns = () => (
  <Lines all={[{ m: { ...checkIn, answers } }, { m: { ...checkIn, answers }, answered: 'Home now' }]} />
);

/**
 * `fields` is spread last, so a sample can replace any default of the card, even its `state`. By
 * default it is a circle invitation from Ada to the viewer, whose id is 'me'.
 */
const invitation = (state: InviteState, fields: Partial<InviteCard> = {}): Line => ({
  m: {
    kind: 'invite',
    messageId: state,
    me: 'me',
    names,
    card: {
      invitationId: 'i',
      kind: 'circle',
      from: 'ada',
      to: 'me',
      circleId: 'c',
      circleName: 'Climbing on Sundays',
      state,
      ...fields,
    },
  },
});

/**
 * Setting `from` to 'me' shows the sender's side of an invitation, and a null `circleName` shows a
 * card without a circle to name.
 */
export const Invitations = () => (
  <PeopleStage>
    <Lines
      all={[
        invitation('open'),
        invitation('open', { from: 'me', to: 'ben', circleName: null }),
        invitation('accepted', { kind: 'couple', circleName: null }),
        invitation('closed', { from: 'me', to: 'ada' }),
      ]}
    />
  </PeopleStage>
);

/**
 * Two of the six seats are taken and `null` marks each free one. The samples in `Games` spread
 * this and replace only what differs.
 */
const lobby: GameSnapshot = {
  status: 'open',
  players: ['ada', 'ben', null, null, null, null],
  seats: 6,
  turn: null,
  winners: [],
  due: [],
};

export function Games() {
  // The initialiser runs once per mount, so the start stays put when the component renders again.
  // 95,000 ms sets it 1 minute 35 seconds ahead of the server's clock.
  const [startsAt] = useState(() => serverNow() + 95_000);
  // Covers `null` and 'gone' as well as full snapshots. 'dice' comes up twice, so the kind could
  // not serve as the key below.
  const all: [GameKind, HeldSnapshot][] = [
    ['dice', null],
    ['trivia', 'gone'],
    ['truths', { ...lobby, startsAt }],
    ['dice', { ...lobby, status: 'active', players: ['ada', 'me'], turn: 'me', due: ['me'] }],
    ['draw', { ...lobby, status: 'won', winners: ['ben'] }],
  ];
  return (
    <Chat>
      {all.map(([kind, game], index) => (
        <GamePill
          key={index}
          card={{ gameId: 'g', scope: 'circle', kind, from: 'ada' }}
          {...{ game, me: 'me', names }}
        />
      ))}
    </Chat>
  );
}

/**
 * Takes the props of `Bubble` but types `m` as `BubbleLine`, so each sample is checked against the
 * kinds a bubble can draw.
 */
type Line = Omit<ComponentProps<typeof Bubble>, 'm'> & { m: BubbleLine };

/**
 * The sample is spread last, so its own `onHold`, `onRetry` or `invert` would win over the
 * defaults. The lists never change order, which makes the index good enough as a key.
 */
const Lines = ({ all, invert }: { all: Line[]; invert?: boolean }) => (
  <Chat>
    {all.map((line, index) => (
      <Bubble key={index} invert={invert} onHold={none} onRetry={none} {...line} />
    ))}
  </Chat>
);

const Chat = ({ children }: { children: ReactNode }) => (
  <ScrollView contentContainerStyle={{ padding: 22, gap: 14 }}>{children}</ScrollView>
);
