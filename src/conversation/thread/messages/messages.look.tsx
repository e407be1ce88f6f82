/*
 * Sets out the lines of a thread with made-up people and content, so that their looks can be seen
 * without a server. Each exported component shows one kind of line, and words and check-ins appear
 * a second time through `inRoom`. The `All…` functions hold the cases and put them into `Chat`,
 * which adds the stage, the head and a scrolling column. The constants at the top are shared
 * between cases, so a change to one shows in several pictures.
 */
import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { ReactionPill } from '@/expressions/reactions/ReactionPill';
import { inRoom } from '@/testing/lookPage';
import { PhotoRow } from './PhotoRow';
import { ThreadCheckin } from './ThreadCheckin';
import { ThreadDay } from './ThreadDay';
import { ThreadHead } from '../screen/ThreadHead';
import { ThreadStage } from '../screen/ThreadStage';
import { VoiceRow } from './VoiceRow';
import { WordsBubble } from './WordsBubble';

/**
 * Handlers are passed for their presence: rows look at whether one is there to choose a role, a
 * hint or whether they can be focused.
 */
const none = () => {};
/**
 * `as const` keeps the tone at the literal 'sage' where it would otherwise widen to a string.
 */
const ada = { name: 'Ada', tone: 'sage', userId: null } as const;
/**
 * The same person with somewhere for her face to lead; plain `ada` has no `onOpen`.
 */
const adaAndHerPage = { ...ada, onOpen: { label: 'Ada: contact info', open: none } };
/**
 * A name far longer than a bubble is wide, used both above lines and as the title of a chat.
 */
const ben = { name: 'Benedikt Alexander von und zu Hohenstein', tone: 'rose', userId: null } as const;
/**
 * Eight readers, two more than `WordsBubble` has faces for, so the cut is in the picture. Tones
 * alternate by index: Ada at 0 is sage, ben at 1 is rose.
 */
const readers = ['Ada', 'ben', 'Cleo', 'Dan', 'Eve', 'Finn', 'Gil', 'Hana'].map((letter, index) => ({
  key: letter,
  letter,
  tone: index % 2 ? ('rose' as const) : ('sage' as const),
  userId: null,
}));
/**
 * Plain words and a link in one body, long enough to wrap; it is shown from both sides.
 */
const long = 'We could meet at the old harbour, where the ferries leave. See https://example.com/harbour?from=thread';
const chips = [
  { key: 'a', line: 'Ada · at home, 80%', letter: 'Ada', tone: 'sage', userId: null, quiet: false },
  { key: 'b', line: 'Ben · no update yet', letter: 'Ben', tone: 'rose', userId: null, quiet: true },
  { key: 'c', line: 'Cleo · on her way', letter: 'Cleo', tone: 'gold', userId: null, quiet: false },
] as const;
/**
 * A wave that stays between 5 and 95, within the 0 to 100 that `VoiceRow` divides by 100. The
 * first is 50 and the second round(50 + 45 × 0.84) = 88.
 */
const peaks = Array.from({ length: 40 }, (_, i) => Math.round(50 + 45 * Math.sin(i)));
const reactions = (
  <ReactionPill
    groups={[
      { emoji: '❤️', count: 2, mine: true, userIds: [] },
      { emoji: '😂', count: 1, mine: false, userIds: [] },
    ]}
    onPress={none}
  />
);

/** A picture without a server, in these proportions. */
const photo = (width: number, height: number) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%"
     fill="#7db7e8"/><circle cx="50%" cy="40%" r="${Math.min(width, height) / 5}" fill="#fff3b0"/></svg>`,
  )}`;

export const Words = () => <AllWords />;
/**
 * The same lines once more, because `WordsBubble` also picks its colours by whether the palette
 * belongs to a room.
 */
export const WordsInARoom = () => inRoom(AllWords);
WordsInARoom.closeInks = /^#2f5fa8 on #dbd4d5/; // the light room is grey in every accent
export const VoiceNotes = () => <AllVoiceNotes />;
export const Photos = () => <AllPhotos />;
export const CheckIns = () => <AllCheckIns />;
export const CheckInsInARoom = () => inRoom(AllCheckIns);

/**
 * The sixty letters A have no place to break, which tests the bubble's greatest width. The last
 * two lines differ in `pending` alone as far as looks go: one is dimmed, the other carries the
 * warning and takes `onRetry` in place of `onTap`.
 */
function AllWords() {
  return (
    <Chat>
      <ThreadDay label="Yesterday" />
      <WordsBubble body="Hi" mine={false} meta="10:02" sender={adaAndHerPage} showSender onTap={none} onHold={none} />
      <WordsBubble body={long} mine={false} meta="10:02" sender={ada} reactions={reactions} starred onTap={none} />
      <WordsBubble body={'A'.repeat(60)} mine={false} meta="10:03" sender={ben} showSender onTap={none} />
      <WordsBubble
        body="Yes"
        mine={false}
        meta="10:04"
        quote={{ who: 'You', text: 'Shall we meet at the old harbour, where the ferries leave, or somewhere else?' }}
        onQuote={none}
        onTap={none}
      />
      <WordsBubble
        body="I'll bring the tickets."
        mine
        meta="10:05"
        quote={{ who: 'Ada', text: 'Earlier message' }}
        reactions={reactions}
        starred
        onTap={none}
      />
      <WordsBubble body={long} mine meta="10:06" readers={readers} onTap={none} />
      <WordsBubble body="Is anybody there?" mine meta="10:07" pending="sending" />
      <WordsBubble body="Is anybody there?" mine meta="10:07" pending="failed" onRetry={none} onHold={none} />
    </Chat>
  );
}

/**
 * Note "b" has no address and nothing pending, so its status reads "10:02 · loading". Note "d" has
 * no peaks, which `VoiceRow` turns into an empty list. The pictures given as `uri` serve only as
 * addresses that aren't null.
 */
function AllVoiceNotes() {
  const voice = { roomId: 'look', peaks, length: '0:42' };
  return (
    <Chat>
      <VoiceRow {...voice} messageId="a" uri={photo(1, 1)} mine={false} meta="10:02" sender={ada} showSender />
      <VoiceRow {...voice} messageId="b" uri={null} mine={false} meta="10:02" sender={ada} />
      <VoiceRow {...voice} messageId="c" uri={photo(1, 1)} mine meta="10:03" readers={readers} />
      <VoiceRow {...voice} messageId="d" uri={photo(1, 1)} mine meta="10:04" pending="sending" peaks={null} />
      <VoiceRow {...voice} messageId="e" uri={photo(1, 1)} mine meta="10:05" pending="failed" />
    </Chat>
  );
}

/**
 * The sizes are picked around the limits of `photoBox`: 400×300 fits and gives 240×180, 1000×3000
 * is held at 240×320 and 900×200 at 240×120, both of these with bands. Photo "d" has no address.
 */
function AllPhotos() {
  return (
    <Chat>
      <PhotoRow messageId="a" uri={photo(400, 300)} mine={false} meta="10:02" sender={ben} showSender onOpen={none} />
      <PhotoRow messageId="b" uri={photo(1000, 3000)} mine={false} meta="10:02" sender={ada} reactions={reactions} />
      <PhotoRow messageId="c" uri={photo(900, 200)} mine meta="10:03 · read" onOpen={none} reactions={reactions} />
      <PhotoRow messageId="d" uri={null} mine meta="10:04" />
      <PhotoRow messageId="e" uri={photo(300, 300)} mine meta="10:05" pending="sending" />
      <PhotoRow messageId="f" uri={photo(300, 300)} mine meta="10:06" pending="failed" onOpen={none} onHold={none} />
    </Chat>
  );
}

function AllCheckIns() {
  const from = { name: 'Ada', tone: 'sage', uri: null } as const;
  // The label doubles as the key, so the answers to one question must differ.
  const answers = (...labels: string[]) => labels.map((label) => ({ key: label, label }));
  return (
    <Chat title={ben.name} elsewhere={12}>
      <ThreadCheckin
        from={from}
        when="10:02"
        question="Home"
        tail="safe?"
        answers={answers("I'm home", 'On my way', 'Not yet')}
        onAnswer={none}
      />
      <ThreadCheckin
        from={{ ...from, name: ben.name }}
        when="10:02"
        question="Free to"
        tail="talk?"
        answers={answers('Calling now', 'In 10 minutes', 'Not today')}
        onAnswer={none}
      />
    </Chat>
  );
}

type ChatProps = { title?: string; elsewhere?: number; children: ReactNode };

/**
 * `elsewhere` changes the spoken label too: 0 gives "Back", 12 gives "Back, 12 chats with unread
 * messages".
 */
function Chat({ title = 'Harbour', elsewhere = 0, children }: ChatProps) {
  return (
    <ThreadStage active={false}>
      <ThreadHead
        kicker="Circle of 4"
        title={title}
        disappearing="Disappearing messages: 24 hours"
        onBack={none}
        backLabel={elsewhere ? `Back, ${elsewhere} chats with unread messages` : 'Back'}
        elsewhere={elsewhere}
        onInfo={none}
        infoLabel={`Circle of 4, ${title}: circle info. Disappearing messages, 24 hours`}
        onCall={none}
        chips={chips}
      />
      <ScrollView>
        <View style={{ padding: 22, gap: 14 }}>{children}</View>
      </ScrollView>
    </ThreadStage>
  );
}
