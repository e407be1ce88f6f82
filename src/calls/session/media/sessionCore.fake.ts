import { fakeCallState } from '../../calls.fake';
import type { Said } from '../callSignal';
import type { CallState } from '../callState';
import type { PeerLink, SessionCore, SessionPhone } from '../sessionCore';

/** A call with nothing around it, for one of its parts. What the part doesn't use of the phone may be left out. */
export function fakeCore(fields: Partial<CallState>, phone: Partial<SessionPhone>) {
  let state = fakeCallState(fields);
  const said: Said[] = [];
  const links = new Map<string, PeerLink>();
  const core: SessionCore = {
    me: { device: 'mine', userId: 'me', name: 'Me' },
    phone: phone as SessionPhone,
    state: () => state,
    set: (changed) => void (state = { ...state, ...changed }),
    isOver: () => state.phase === 'ending' || state.phase === 'ended',
    still() {
      if (core.isOver()) throw new Error('over');
    },
    local: null,
    links,
    send: (message) => void said.push(message),
  };
  return { core, links, said };
}
