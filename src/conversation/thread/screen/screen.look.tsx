/*
 * Draws the parts that stand around a chat's messages with made-up content, so that their looks
 * can be seen without a backend or a running call. Each exported component takes no props and
 * stands for one state: the surroundings together, the wait for a first load, and the sheet for
 * erasing. The notice is the one part that reads its content from a context, so it gets a fake
 * one.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { CallContext, type CallNotice as CallNoticeText } from '@/calls/CallContext';
import { fakeCalls } from '@/calls/calls.fake';
import { BLOCKED_LINES } from '@/calls/session/mediaRefused';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { LookPage } from '@/testing/lookPage';
import { createStore } from '@/store';
import { CallNotice } from './CallNotice';
import { Ended } from './Ended';
import { EraseSheet } from './EraseSheet';
import { ListStatus } from './ListStatus';
import { ReplyBar } from './ReplyBar';

const nothing = () => {};
const long = 'We could meet at the old harbour, where the ferries leave, and walk up to the lighthouse from there.';

/** What stands around the lines of a chat. */
export const Surroundings = () => (
  <LookPage>
    <Notice text="Noor is on another call" />
    <Notice text={BLOCKED_LINES.microphone} settings />
    <ListStatus lines={['Loading earlier messages…']} />
    <ListStatus lines={['No messages yet. Say hello.']} />
    <ListStatus lines={["We couldn't load this chat. Try again."]} />
    <ReplyBar quote={{ who: 'You', text: 'Dinner?' }} onClose={nothing} />
    <ReplyBar quote={{ who: 'Benedikt Alexander von und zu Hohenstein', text: long }} onClose={nothing} />
    <Ended why="You're no longer in that circle." />
  </LookPage>
);

function Notice(notice: Omit<CallNoticeText, 'id'>) {
  // Built in the initializer, so a new render keeps the same calls and store. The id matches the
  // `roomId` passed below, and callers can't set it.
  const [calls] = useState(() => fakeCalls({ notice: createStore({ id: 'room', ...notice }) }));
  return (
    <CallContext value={calls}>
      <CallNotice roomId="room" />
    </CallContext>
  );
}

export const Loading = () => (
  <LookPage>
    <ListStatus lines={['Loading…']} isWaiting />
  </LookPage>
);

/**
 * Without a `name` the sheet shows its wording for a circle.
 */
const Erasing = ({ name }: { name?: string }) => (
  <View style={{ flex: 1, backgroundColor: useDev2().page }}>
    <EraseSheet name={name} erase={() => Promise.resolve()} onClose={nothing} />
  </View>
);

export const ErasingForOne = () => <Erasing name="Maximiliana Fernandes de Almeida" />;
export const ErasingForACircle = () => <Erasing />;
