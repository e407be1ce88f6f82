/*
 * Turns the state of the running call into the buttons of its panel and the sheets they open. The
 * hook picks a set of keys by mode and camera, then joins the look of each key with what a press
 * does. Presses go to the call, to the caller's two callbacks, or to the local state that says
 * which sheet is open. The caller has to draw both the controls and the sheets, or Add and More
 * open nothing.
 */
import { type ReactNode, useState } from 'react';
import { screenReader } from '@/platform/keys/screenReader';
import { isRealRoom } from '@/rooms/realRoom';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import {
  IconBubble,
  IconFlip,
  IconJoin,
  IconMic,
  IconMicOff,
  IconMore,
  IconPlus,
  IconSpeaker,
  IconVideo,
} from '@/ui/dev2/icons';
import { type AddCandidates, useCalls } from '../CallContext';
import { addPlan } from '../ring/mesh';
import type { CallState } from '../session/callState';
import { AddSheet } from './AddSheet';
import { AudioSheet } from './AudioSheet';
import type { InCallControl } from './inCallControl';
import { MoreSheet } from './MoreSheet';

type Options = {
  /** Turns the camera on or off, and says so when that fails. */
  onCamera: (on: boolean) => unknown;
  /** Opens the room's chat. Without it there is no such control. */
  onMessage?: () => void;
};

type InCallControls = {
  controls: InCallControl[];
  /** Stands over the whole view. */
  sheets: ReactNode;
  columns: number;
};

/**
 * One value holds the open sheet, so two can't be open together: Audio, chosen in More, takes its
 * place.
 */
type Sheet = 'audio' | 'add' | 'more';

/** What can be done in the running call, in the order in which it is shown. */
const SETS: Record<'group' | 'video' | 'audio', InCallControl['key'][]> = {
  group: ['mute', 'video', 'flip', 'speaker', 'add'],
  video: ['mute', 'video', 'flip', 'speaker', 'message', 'add'],
  audio: ['mute', 'speaker', 'video', 'message', 'add', 'more'],
};

export function useInCallControls({ onCamera, onMessage }: Options): InCallControls {
  const calls = useCalls();
  const state = useStore(calls.state);
  const target = useStore(calls.target);
  const rooms = useStore(useRoomStores().allRooms);
  const [sheet, setSheet] = useState<Sheet | null>(null);
  // This return must stay below the hooks above, which have to run in the same order on every
  // render, with or without a call.
  if (!state || !target) return { controls: [], sheets: null, columns: 3 };

  const room = rooms.find(({ id }) => id === target.id);
  // A target that is not a real room gets the plan "none", which dims Add and changes what it
  // says.
  const plan = isRealRoom(target.id) ? addPlan(state.mode, room?.kind) : 'none';
  const all = allControls(state, plan);
  const does: Record<InCallControl['key'], (() => void) | undefined> = {
    add: () => setSheet('add'),
    video: () => onCamera(!state.cameraOn),
    speaker() {
      calls.setSpeaker(!state.speaker);
      // `state` is still the one from before the press, so a speaker that was on is announced as
      // off. The same holds for mute below.
      screenReader.announce(state.speaker ? 'Speaker off' : 'Speaker on');
    },
    mute() {
      calls.setMuted(!state.muted);
      screenReader.announce(state.muted ? 'Unmuted' : 'Muted');
    },
    flip: calls.switchCamera,
    message: onMessage,
    more: () => setSheet('more'),
  };
  const isGroup = state.mode === 'group';
  // The mode goes before the camera: a group keeps its set when the camera is on. Otherwise
  // turning the camera on swaps the audio set for the video one, which has Flip in place of More.
  const controls = SETS[isGroup ? 'group' : state.cameraOn ? 'video' : 'audio'].flatMap((key) => {
    const onPress = does[key];
    // The order of the spread counts: defaults first, then the look, which may override them. Mute
    // brings no name and is spoken by its label, while Flip brings its own. A key without an
    // action is left out, as Message is when there is no `onMessage`. A dimmed control still
    // carries its `onPress`.
    return onPress ? [{ toggle: false, on: false, dim: false, name: all[key].label, ...all[key], key, onPress }] : [];
  });
  const close = () => setSheet(null);
  return {
    controls,
    columns: isGroup ? 5 : 3,
    sheets: (
      <>
        {sheet === 'more' && <MoreSheet onAudio={() => setSheet('audio')} onClose={close} />}
        {sheet === 'audio' && <AudioSheet onClose={close} />}
        {sheet === 'add' && <AddSheet plan={plan} onClose={close} />}
      </>
    ),
  };
}

/**
 * Label and glyph must be given; what else is left out is filled in by the hook's defaults.
 */
type Look = Pick<InCallControl, 'label' | 'glyph'> & Partial<InCallControl>;

/**
 * Describes every key, also those outside the current set, so the sets can change without touching
 * this. For Add the plan "none" is looked at first: with it, the name says that nobody else is
 * there even before the call connects.
 */
function allControls(state: CallState, plan: AddCandidates['plan']): Record<InCallControl['key'], Look> {
  const { mode, phase, cameraOn, facing, speaker, muted } = state;
  const isConnected = phase === 'connected';
  return {
    add: {
      label: 'Add',
      name:
        plan === 'none'
          ? 'Add someone. Nobody else is in this chat.'
          : isConnected
            ? 'Add someone to this call'
            : 'Add someone, once the call has connected',
      glyph: mode === 'group' ? IconJoin : IconPlus,
      dim: plan === 'none' || !isConnected,
    },
    video: {
      label: 'Camera',
      glyph: IconVideo,
      toggle: true,
      on: cameraOn,
    },
    speaker: {
      label: 'Speaker',
      glyph: IconSpeaker,
      toggle: true,
      on: speaker,
    },
    mute: {
      label: 'Mute',
      glyph: muted ? IconMicOff : IconMic,
      toggle: true,
      on: muted,
    },
    flip: {
      label: 'Flip',
      name: !cameraOn
        ? 'Flip the camera, once it is on'
        : facing === 'user'
          ? 'Switch to the back camera'
          : 'Switch to the front camera',
      glyph: IconFlip,
      dim: !cameraOn,
    },
    message: { label: 'Message', name: 'Open the chat. The call goes on', glyph: IconBubble },
    more: { label: 'More', name: 'More: where the sound goes, and sharing your screen', glyph: IconMore },
  };
}
