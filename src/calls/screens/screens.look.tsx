/*
 * Puts call screens into fixed situations so that they can be looked at without a real call. The
 * exported components take no props: they pick a situation, and `Ring`, `Between` or `Circle`
 * builds the call's state from it. `Stage` then hands that state to the real screen through
 * stores, with theme and room around it. Where a camera picture is needed, `useWhite` supplies a
 * stream drawn on a canvas.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { PeopleStage } from '@/circles/people/people.fake';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { DarkStage } from '@/design/theme/stages';
import type { Stream } from '@/platform/sound/webrtc.types';
import { circleOf, idOf } from '@/testing/signedIn';
import { createStore } from '@/store';
import type { Calls, IncomingCall, RosterEntry } from '../CallContext';
import { fakeCallState, fakePeer } from '../calls.fake';
import type { CallState } from '../session/callState';
import CallStrip from '../window/CallStrip';
import { CallWindowView } from './CallWindowView';
import { LiveCall } from './LiveCall';
import { LiveGroup } from './LiveGroup';
import { Ringing } from './Ringing';

/**
 * Long enough to show how a layout cuts or wraps a name.
 */
const LONG = 'Maximiliana Fernandes de Almeida';
const room = circleOf(1, 'The people who walk on Sunday mornings');

/** A camera that sees nothing but white. */
function useWhite(): Stream {
  // Canvas and stream are made in state initialisers, so they stay the same from render to render;
  // otherwise the screens would get a new stream each time.
  const [canvas] = useState(() => document.createElement('canvas'));
  const [stream] = useState(() => {
    // Some browsers refuse to capture a canvas that has no context yet, so one is asked for first.
    canvas.getContext('2d');
    return canvas.captureStream() as Stream;
  });
  // A captured canvas gives a new frame when it is painted, so painting the same white every 100
  // ms keeps about ten frames a second coming.
  useEffect(() => {
    const context = canvas.getContext('2d');
    const timer = setInterval(() => {
      if (!context) return;
      context.fillStyle = '#ffffff';
      context.fillRect(0, 0, canvas.width, canvas.height);
    }, 100);
    return () => clearInterval(timer);
  }, [canvas]);
  return stream;
}

const Stage = ({ calls, children }: { calls: Partial<Calls>; children: ReactNode }) => (
  <PeopleStage rooms={[room]} calls={calls}>
    <DarkStage>
      <Dev2Scope>{children}</Dev2Scope>
    </DarkStage>
  </PeopleStage>
);

/**
 * `seen` is taken out because it is no part of the call: it decides whether the preview has a
 * picture. The remaining props come last in the object and so win over the defaults.
 */
function Ring({ seen, ...ring }: Partial<IncomingCall> & { seen?: boolean }) {
  const white = useWhite();
  const incoming: IncomingCall = {
    ringId: 'ring',
    roomId: room.id,
    roomName: '',
    name: LONG,
    userId: idOf(2),
    kind: 'audio',
    mode: 'direct',
    callKey: 'key',
    people: [],
    ...ring,
  };
  return (
    <Stage calls={{ incoming: createStore<IncomingCall | null>(incoming), preview: createStore(seen ? white : null) }}>
      <Ringing />
    </Stage>
  );
}

export const RingsByVoice = () => <Ring />;
export const RingsWithPicture = () => <Ring kind="video" seen name="Noor" />;
export const RingsCircle = () => <Ring kind="video" mode="group" roomName={room.name} name="Noor" />;

/**
 * `shown` is the other one's camera, `cameraOn` the user's own. Giving a phase means that nobody
 * else is there yet: `peers` is empty and `remote` becomes null.
 */
function Between({ shown = false, ...state }: Partial<CallState> & { shown?: boolean }) {
  const white = useWhite();
  const peers = state.phase ? [] : [fakePeer(LONG, { stream: white, cameraOn: shown })];
  const running = fakeCallState({
    peers,
    remote: peers[0]?.stream ?? null,
    local: white,
    speaking: ['self'],
    ...state,
  });
  const target = createStore({ id: room.id, name: LONG }) as Calls['target'];
  return (
    <Stage calls={{ state: createStore<CallState | null>(running), target }}>
      <LiveCall />
    </Stage>
  );
}

export const CallsByVoice = () => <Between phase="signalling" />;
export const TalksByVoice = () => <Between />;
TalksByVoice.shortNames = /Open the chat/; // it says what a press does
CallsByVoice.shortNames = /Open the chat/;
export const TalksWithPictures = () => <Between shown cameraOn />;
TalksWithPictures.shortNames = /Open the chat|Switch to the|Show or hide/;

export const SeesTheOther = () => <Between shown />;
SeesTheOther.shortNames = /Open the chat|Switch to the|Show or hide/;

const NAMES = ['Noor', LONG, 'Sam', 'Ada', 'Ben', 'Cleo', 'Dan'];

/**
 * The last name taken only rings and has no device. With a `count` of 4 and `shown` of 2, the
 * first three names are in the call, two of them with their camera on, and Ada rings.
 */
function Circle({ count, shown = 0 }: { count: number; shown?: number }) {
  const white = useWhite();
  const names = NAMES.slice(0, count);
  const peers = names.slice(0, -1).map((name, at) => fakePeer(name, { stream: white, cameraOn: at < shown }));
  const roster = names.map((name, at): RosterEntry => ({
    userId: `user ${name}`,
    name,
    status: at === count - 1 ? 'ringing' : 'joined',
  }));
  // Has no device among the peers, so `groupPeople` leaves her out of the list and names her among
  // those who are gone.
  const gone: RosterEntry = { userId: 'gone', name: 'Ida', status: 'busy' };
  const state = fakeCallState({ mode: 'group', speaker: true, peers, local: white, speaking: ['user Noor'] });
  const target = createStore({ id: room.id, name: room.name, group: true }) as Calls['target'];
  return (
    <Stage calls={{ state: createStore<CallState | null>(state), target, roster: createStore([...roster, gone]) }}>
      <LiveGroup />
    </Stage>
  );
}

export const CircleByVoice = () => <Circle count={3} />;
export const LargeCircleByVoice = () => <Circle count={7} />;
export const CircleWithPictures = () => <Circle count={4} shown={2} />;

export function StripOverScreens() {
  // 3,725 seconds are 1 hour, 2 minutes and 5 seconds, so the clock has to show hours too.
  const running = createStore<CallState | null>(fakeCallState({ seconds: 3_725 }));
  const target = createStore({ id: room.id, name: LONG }) as Calls['target'];
  return (
    <PeopleStage rooms={[room]} calls={{ state: running, target }}>
      <CallStrip />
    </PeopleStage>
  );
}

export function SmallWindow() {
  const stream = useWhite();
  // What both tiles share; they differ in that one has neither stream nor photo and the other has
  // a stream.
  const tile = { speaking: true, colour: '#6EE7B7', photo: null, mirror: false };
  return (
    <DarkStage>
      <CallWindowView
        tiles={[
          { ...tile, key: 'them', name: LONG, stream: null },
          { ...tile, key: 'self', name: 'You', stream },
        ]}
      />
    </DarkStage>
  );
}
