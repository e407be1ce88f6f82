/*
 * Builds pages that show the chat parts in many states side by side: messages, voice notes,
 * check-ins, and chat rows with composers. Each page also has a variant that passes the same
 * component through `inRoom`, so both show the same content. The people, texts and levels at the
 * top are shared between pages, and voice notes get a hand-made player state instead of real
 * playback.
 */
import { type ComponentProps, useState } from 'react';
import { View } from 'react-native';
import { clock } from '@/expressions/playback';
import type { VoicePlaybackState } from '@/expressions/voice/useVoicePlayback';
import { inRoom, LookPage } from '@/testing/lookPage';
import { barsFrom } from './barsFrom';
import { Bubble } from './Bubble';
import { ChatRow } from '../unused/dev2/ChatRow';
import { CheckinCard } from '../unused/dev2/CheckinCard';
import { Composer } from '../unused/dev2/Composer';
import { DayPill } from '../unused/dev2/DayPill';
import type { Person, Reader } from './person';
import { SystemLine } from './SystemLine';
import { VoiceBubble } from './VoiceBubble';

/**
 * Handlers are passed even though nothing should happen, because some parts look or behave
 * differently without one.
 */
const nothing = () => {};
const ada: Person = { name: 'Ada', letter: 'A', tone: 'rose' };
/**
 * Covers two cases at once: a name too long for its bubble, and the ink tone, which voice notes
 * colour by a rule of its own.
 */
const ink: Person = { name: 'Noor with a name that goes on for much longer than a bubble', letter: 'N', tone: 'ink' };
/**
 * The ids come from the index because sage appears twice and a tone could not tell those two
 * readers apart.
 */
const readers: Reader[] = ['sage', 'rose', 'sand', 'ink', 'gold', 'neutral', 'sage'].map((tone, index) => ({
  id: String(index),
  letter: 'ABCDEFG'.charAt(index),
  tone: tone as Reader['tone'],
}));
const long = 'Shall we meet by the water at eight, or is that too late for the little ones?';

export const Messages = () => (
  <LookPage>
    <DayPill label="Today" />
    <SystemLine text="Ada joined the circle" person={{ letter: 'A', tone: 'neutral' }} />
    <SystemLine text="Messages now disappear a week after they were sent, for everybody who is in this circle" />
    <Bubble text={long} sender={ada} meta="14:30" onLongPress={nothing} />
    <Bubble text="Hm?" sender={ada} showSender={false} reaction="❤️" meta="14:31" />
    <Bubble text="Eight is fine." sender={ink} meta="14:32" />
    <Bubble text="Good" mine reaction="👍 2" meta="14:33 · read by" readers={readers} />
    <Bubble text={long} mine meta="14:34" />
    <Bubble text="No face here" meta="14:35" />
  </LookPage>
);
export const MessagesInARoom = () => inRoom(Messages);

/**
 * Eleven levels stretched over 22 bars. The loudest is 1, so scaling leaves them as they are: 0.1
 * is drawn 5 high and 0.9 is drawn 17 high.
 */
const peaks = [0.1, 0.4, 0.9, 0.7, 0.2, 0.1, 0.5, 0.8, 1, 0.6, 0.3];

/**
 * The states run from idle through playing and dragging to not yet playable, for received and own
 * notes. The last one has no player and no levels, so it shows the common waveform with a fixed
 * progress.
 */
export const VoiceNotes = () => (
  <LookPage>
    <Note state={{}} sender={ada} meta="14:30" />
    <Note state={{ active: true, playing: true, place: 29, showPill: true }} sender={ada} showSender={false} />
    <Note state={{ active: true, dragging: true, place: 65, showPill: true, speed: 1.25 }} sender={ink} />
    <Note state={{ can: false }} tone="sage" meta="14:31 · loading" />
    <Note state={{ active: true, place: 0, showPill: true }} mine meta="14:32" />
    <Note state={{ can: false }} mine meta="14:33 · sending" />
    <VoiceBubble bars={barsFrom([])} duration="0:05" progress={0.4} mine />
  </LookPage>
);
export const VoiceNotesInARoom = () => inRoom(VoiceNotes);

type NoteProps = Partial<ComponentProps<typeof VoiceBubble>> & { state: Partial<VoicePlaybackState> };

/**
 * Fills in a whole player from the few fields a page cares about. `state` is spread last and so
 * overrides any default, while the label follows `place` only for an active note and is otherwise
 * the full length. The width is real state, since the thumb's position is a share of it and would
 * stay at 0 without a measured value.
 */
function Note({ state, ...bubble }: NoteProps) {
  const [width, setWidth] = useState(0);
  const player: VoicePlaybackState = {
    can: true,
    playing: false,
    dragging: false,
    active: false,
    place: 0,
    duration: 65,
    label: state.active ? clock(state.place) : '1:05',
    speed: 1,
    showPill: false,
    toggle: nothing,
    goTo: nothing,
    cycleSpeed: nothing,
    width,
    track: { setWidth, drag: nothing },
    ...state,
  };
  return <VoiceBubble {...bubble} bars={barsFrom(peaks)} duration="1:05" player={player} />;
}

const answers = [
  { key: 'good', label: 'Doing well' },
  { key: 'soso', label: 'So-so' },
  { key: 'talk', label: "Let's talk" },
];

/**
 * Each variant appears once still open for an answer, and once already answered, with no handler
 * but with a footer.
 */
export const CheckIns = () => (
  <LookPage>
    {(['emphasis', 'wash'] as const).map((variant) => (
      <View key={variant} style={{ gap: 20 }}>
        <CheckinCard
          {...{ variant, answers }}
          from={ada}
          when="2 min ago"
          question="How are"
          questionTail="you?"
          onAnswer={nothing}
        />
        <CheckinCard
          {...{ variant, answers }}
          from={ink}
          when="yesterday"
          question="Did you get home?"
          picked="soso"
          footer="Only Noor sees what you answer."
        />
      </View>
    ))}
  </LookPage>
);
export const CheckInsInARoom = () => inRoom(CheckIns);

export const RowsAndComposers = () => (
  <LookPage>
    <ChatRow {...ada} feeling="calm" last="See you at eight" time="14:30" unread={3} live />
    <ChatRow {...ink} feeling="low" feelingLabel="A little low" last={long} time="Yesterday" unread={120} />
    <ChatRow
      {...ada}
      last="Voice message"
      time="Mon"
      voice={{ bars: barsFrom(peaks), progress: 0.5, playing: true, onToggle: nothing }}
    />
    <ChatRow {...ada} last="Invited" time="2 May" dashed />
    <Composer {...composing} value="" onCamera={nothing} chips={['❤️', 'On my way', 'Call me']} onChip={nothing} />
    <Composer {...composing} value={long} onCamera={nothing} />
  </LookPage>
);
export const RowsAndComposersInARoom = () => inRoom(RowsAndComposers);
RowsAndComposers.shortNames = /unread/; // a row leaves out how somebody feels
// Matches a pair of colours written like "#2f5fa8 on #dbd4d5", anchored at both ends so that no
// other pair slips through.
RowsAndComposers.closeInks = /^#(2f5fa8|b4344d) on #d[bc]d4d[56]$/; // cards of the light couples room are always grey

/**
 * Being declared below the page that spreads it is fine: the page reads it when it renders, after
 * the module has run.
 */
const composing = { placeholder: 'Message', onChangeText: nothing, onSend: nothing, onAttach: nothing };
