/*
 * Draws the update notice twice on one page, once among the default fake calls and once with a
 * call state held in a store.
 */
import { CallContext } from '@/calls/CallContext';
import { fakeCalls, fakeCallState } from '@/calls/calls.fake';
import { LookPage } from '@/testing/lookPage';
import { createStore } from '@/store';
import { UpdateReady } from './UpdateReady';

export const UpdateNotes = () => (
  <LookPage>
    <CallContext value={fakeCalls()}>
      <UpdateReady />
    </CallContext>
    <CallContext value={fakeCalls({ state: createStore(fakeCallState()) })}>
      <UpdateReady />
    </CallContext>
  </LookPage>
);
