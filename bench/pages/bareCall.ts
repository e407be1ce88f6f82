import '../../e2e/caller';
import { fieldsOf } from '@/backend/models/fields';
import { appRoad } from '@/calls/session/appRoad';

const gathered = (peer: RTCPeerConnection) =>
  new Promise<void>((resolve) => {
    const look = () => peer.iceGatheringState === 'complete' && resolve();
    peer.addEventListener('icegatheringstatechange', look);
    look();
  });

/** What a call can't do without: one offer, one answer, with all the ways in them. */
const bareCall = {
  /** Hears a call's inbox, and takes what is offered there. Answers the end. */
  async listen(callKey: string, me: string): Promise<void> {
    const peers: RTCPeerConnection[] = [];
    const inbox = appRoad.openInbox(callKey, me, async (message) => {
      const { kind, from, sdp } = fieldsOf(message);
      if (kind !== 'offer') return;
      const peer = new RTCPeerConnection();
      peers.push(peer);
      await peer.setRemoteDescription({ type: 'offer', sdp: String(sdp) });
      await peer.setLocalDescription();
      await gathered(peer);
      await appRoad.say(callKey, { kind: 'answer', from: me, to: String(from), sdp: peer.localDescription?.sdp ?? '' });
    });
    await new Promise<void>((resolve) => void inbox.join((status) => status === 'SUBSCRIBED' && resolve()));
  },

  /** Offers, and answers how long it took to connect (ms). The own inbox is open already. */
  async connect(callKey: string, me: string): Promise<number> {
    const peer = new RTCPeerConnection();
    let answered = (_sdp: string) => {};
    const answer = new Promise<string>((resolve) => (answered = resolve));
    const inbox = appRoad.openInbox(callKey, me, (message) => {
      const { kind, sdp } = fieldsOf(message);
      if (kind === 'answer') answered(String(sdp));
    });
    await new Promise<void>((resolve) => void inbox.join((status) => status === 'SUBSCRIBED' && resolve()));

    const began = performance.now();
    peer.addTransceiver('audio');
    await peer.setLocalDescription();
    await gathered(peer);
    void appRoad.say(callKey, { kind: 'offer', from: me, to: '', sdp: peer.localDescription?.sdp ?? '' });
    await peer.setRemoteDescription({ type: 'answer', sdp: await answer });
    while (peer.connectionState !== 'connected') await new Promise((resolve) => setTimeout(resolve, 1));
    const length = performance.now() - began;
    peer.close();
    await inbox.remove();
    return length;
  },
};

export type BareCall = typeof bareCall;
Object.assign(globalThis, { bareCall });
