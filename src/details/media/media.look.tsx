/*
 * Shows the media, search and starred lists in each of their states, with made-up answers in place
 * of a server. The stage takes a function for each table, which returns rows, rejects or never
 * settles, and this picks between content, error and loading. States that a person reaches by
 * hand, such as another tab or a typed word, are brought about by a step that runs once the screen
 * is mounted. The same few texts serve the links, the search, the stars and the chat without
 * media.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { addresses } from '@/backend/media/signedAddresses';
import { NotHere } from '@/ui/routeStates';
import { chat, circle, ines, InfoStage, maximiliana, noor } from '../info/info.fake';
import { ChatMedia } from './MediaScreen';
import { ChatSearch } from './SearchScreen';
import { StarredList } from './StarredScreen';

/**
 * A promise that never settles, which keeps a screen in its loading state for as long as it is
 * looked at.
 */
const never = () => new Promise(() => {});
const failing = () => Promise.reject(new Error('broken'));
const DAY = 86_400_000;

/** The rows of a chat's messages, each a day before the last. */
const rowsOf = (...messages: Record<string, unknown>[]) =>
  messages.map((message, at) => ({
    id: `message ${at}`,
    constellation_id: chat.id,
    sender_member_id: [noor, ines, maximiliana][at % 3]?.memberId,
    kind: 'text',
    created_at: new Date(Date.now() - at * DAY).toISOString(),
    ...message,
  }));

/**
 * Long enough to run past the four lines that a card shows, and it comes before the links in its
 * message.
 */
const long = 'We could meet at the old harbour, where the ferries leave. '.repeat(6);
const address = 'https://www.example.com/harbour/timetables?from=thread&line=7&direction=outbound';
/**
 * The second message holds two links, and the third repeats one of them, so the same address
 * appears under two messages.
 */
const texts = rowsOf(
  { body: 'The café at the harbour opens at 9.' },
  { body: `${long} https://example.org ${address}` },
  { body: `Harbour: ${address}` },
);
const files = rowsOf(
  { kind: 'file', media_path: 'a', file_name: 'Timetable.pdf', file_size: 81_000, file_mime: 'application/pdf' },
  { kind: 'file', media_path: 'b', file_name: `${'Minutes of the meeting '.repeat(4)}.docx`, file_size: 4_200_000 },
);
/**
 * Every fourth item from index 2 on is a video: 2, 6, 10, 14, 18 and 22, six among 26. The first
 * has no thumbnail, and lengths grow with the index, from 14 to 154 seconds.
 */
const shared = rowsOf(
  ...Array.from({ length: 26 }, (_, at) =>
    at % 4 === 2
      ? { kind: 'video', media_path: 'film', media_thumb_path: at === 2 ? null : `photo-${at}`, media_ms: at * 7_000 }
      : { kind: 'photo', media_path: `photo-${at}` },
  ),
);

/**
 * Height and hue follow from the index, so that the pictures can be told apart: index 3 gives 300
 * by 230 with a hue of 120.
 */
const drawn = (at: number) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="${200 + at * 10}"><rect width="100%" height="100%"
     fill="hsl(${at * 40} 45% 70%)"/><circle cx="50%" cy="50%" r="60" fill="#fff3b0"/></svg>`,
  )}`;

/** The same without a server: the addresses of the photos are known already. */
function Signed({ children }: { children: ReactNode }) {
  // The initializer of useState runs once, during the first render and before the children render,
  // so the addresses are there when a photo asks. An effect would come too late, as those of
  // children run first.
  useState(() => {
    // A 48th of a day, which is half an hour.
    const until = Date.now() + DAY / 48;
    shared.forEach((_, at) => addresses.get().signed.set(`media/photo-${at}`, { url: drawn(at), until }));
  });
  return children;
}

/** Does what a person would before there is anything to see. */
function After({ step, children }: { step: () => void; children: ReactNode }) {
  // Effects run after the children are in the document, so a step can find their elements. It runs
  // again whenever it gets a different function.
  useEffect(step, [step]);
  return children;
}
/**
 * Returns the step rather than running it, because the tabs don't exist yet when the look is set
 * up. A tab that isn't found is passed over.
 */
const choose = (tab: string) => () =>
  [...document.querySelectorAll<HTMLElement>('[role=tab]')].find(({ textContent }) => textContent === tab)?.click();

function type(words: string) {
  const field = document.querySelector('input');
  // React keeps its own setter on the element to notice changes. Setting the value through the
  // prototype goes around it, so the event below counts as typing; a plain assignment would be
  // ignored.
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, words);
  field?.dispatchEvent(new Event('input', { bubbles: true }));
}

const Media = ({ messages }: { messages: () => unknown }) => (
  <InfoStage answers={{ messages }}>
    <ChatMedia roomId={chat.id} />
  </InfoStage>
);
export const Photos = () => (
  <Signed>
    <Media messages={() => shared} />
  </Signed>
);
export const Links = () => (
  <After step={choose('Links')}>
    <Media messages={() => texts} />
  </After>
);
export const Docs = () => (
  <After step={choose('Docs')}>
    <Media messages={() => files} />
  </After>
);
Docs.shortNames = Links.shortNames = /Hold to show it in the chat\.$/; // they say the time in place of the day
/**
 * The texts hold no photo or video, so the first tab comes out empty although the chat has
 * messages.
 */
export const NoMedia = () => <Media messages={() => texts} />;
export const MediaLoading = () => <Media messages={never} />;
export const MediaFailed = () => <Media messages={failing} />;
export const NoChat = () => <NotHere title="Media" />;

const Search = ({ room = chat, words = '', messages = () => texts as unknown }) => (
  <After step={() => type(words)}>
    <InfoStage members={[ines, noor, maximiliana]} answers={{ messages }}>
      <ChatSearch roomId={room.id} />
    </InfoStage>
  </After>
);
export const SearchEmpty = () => <Search />;
export const Found = () => <Search words="harbour" room={circle} />;
Found.shortNames = /^(You|Maximiliana)/; // they say the date in place of the weekday
export const NothingFound = () => <Search words="A word that nobody has ever written here" room={circle} />;
export const SearchFailed = () => <Search messages={failing} />;

/**
 * Each star wraps its message as a joined row. The second one belongs to the other room, and the
 * first is turned into a photo, whose kind has to come last to override the one from the texts.
 */
const stars = texts.map(({ id, created_at, ...message }, at) => ({
  message_id: id,
  constellation_id: at === 1 ? circle.id : chat.id,
  created_at,
  messages: { id, created_at, media_path: null, ...message, ...(at === 0 && { kind: 'photo' }) },
}));
const Starred = ({ room, found }: { room?: string; found: () => unknown }) => (
  <InfoStage members={[ines, noor, maximiliana]} answers={{ message_stars: found }}>
    <StarredList roomId={room} />
  </InfoStage>
);
export const Stars = () => <Starred found={() => stars} />;
Stars.shortNames = /^(You|Maximiliana)/; // they say the time in place of the weekday
export const NoStars = () => <Starred found={() => []} />;
export const NoStarsInChat = () => <Starred room={chat.id} found={() => []} />;
export const StarsFailed = () => <Starred found={failing} />;
