/*
 * Sends the caller's camera over a connection of its own, apart from the call's links, to one
 * ringing device at a time. A `peek` message opens it; the offer and this side's candidates go out
 * through `core.send`, and the answer and the other side's candidates come in through `hear`. The
 * shared `peek` variable holds the current attempt, and `open` compares its own with it after each
 * wait.
 */
import { report } from '@/backend/client/report';
import type { Candidate, Peer } from '@/platform/sound/webrtc.types';
import type { CallRoad } from './callRoad';
import { type HeardCallSignal, plainCandidate } from './callSignal';
import type { Picture } from './media/picture';
import { peerOptions } from './negotiation';
import type { SessionCore } from './sessionCore';

type Peek = { device: string; userId: string; connection: Peer; early: Candidate[] };

/** Shows the caller's camera to whoever is being called, while their phone still rings. */
export function createPeek(core: SessionCore, road: CallRoad, picture: Picture) {
  let peek: Peek | null = null;

  function close() {
    peek?.connection.close();
    peek = null;
  }

  // Takes the attempt that failed, not the current one: a late error from a closed preview is
  // reported but leaves its successor open.
  function failed(at: Peek | null, error: unknown) {
    report(error, 'call.peek');
    if (peek === at) close();
  }

  async function open(device: string, userId: string) {
    const { role, mode } = core.state();
    const { local } = core;
    const track = local?.getVideoTracks()[0];
    if (!local || !track || peek || role !== 'caller' || mode !== 'direct' || core.links.size > 0) return;
    const connection = core.phone.webrtc.createPeer(peerOptions(road));
    const mine: Peek = { device, userId, connection, early: [] };
    // Set before the first wait, so a second request that comes meanwhile stops at the check
    // above.
    peek = mine;
    try {
      const { sender } = connection.addTransceiver(track, { direction: 'sendonly', streams: [local] });
      connection.addEventListener('icecandidate', ({ candidate }) => {
        if (!candidate || peek !== mine) return;
        core.send({ kind: 'peek-ice', to: device, candidate: plainCandidate(candidate) });
      });
      connection.addEventListener('iceconnectionstatechange', () => {
        const { iceConnectionState } = connection;
        if (iceConnectionState === 'connected' || iceConnectionState === 'completed') void picture.cap(sender);
        else if (iceConnectionState === 'failed' && peek === mine) close();
      });
      const offer = await connection.createOffer();
      // `close` may have run while the offer was being made, and its connection can't be used any
      // more.
      if (peek !== mine) return;
      await connection.setLocalDescription(offer);
      if (peek === mine) core.send({ kind: 'peek-offer', to: device, sdp: offer.sdp });
    } catch (error) {
      if (peek === mine) failed(mine, error);
    }
  }

  async function answered({ connection, early }: Peek, sdp: string) {
    await connection.setRemoteDescription({ type: 'answer', sdp });
    // Candidates that came before the answer wait in `early`, because a connection takes none
    // without a remote description.
    for (const candidate of early.splice(0)) await connection.addIceCandidate(candidate);
  }

  return {
    close,
    /** Answers whether the message was one of a preview. */
    hear(message: HeardCallSignal): boolean {
      const { kind, from, sender } = message;
      if (kind !== 'peek' && kind !== 'peek-answer' && kind !== 'peek-ice' && kind !== 'peek-end') return false;
      if (sender === core.me.userId) return true;
      if (kind === 'peek') {
        if (message.userId === sender) void open(from, sender);
        return true;
      }
      const at = peek;
      // Only the device and user that the preview was opened for may steer it; the message still
      // counts as handled.
      if (!at || at.device !== from || at.userId !== sender) return true;
      if (kind === 'peek-end') close();
      else if (kind === 'peek-answer') answered(at, message.sdp).catch((error: unknown) => failed(at, error));
      else if (!at.connection.remoteDescription) at.early.push(message.candidate);
      else at.connection.addIceCandidate(message.candidate).catch((error: unknown) => failed(at, error));
      return true;
    },
  };
}
