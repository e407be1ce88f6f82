import { GATHER_MS } from '../../rules/relay';

/** Waits until a connection of a page knows its own addresses, or long enough. */
export const GATHERED = `function gathered(peer) {
  return new Promise((resolve) => {
    const look = () => peer.iceGatheringState === 'complete' && resolve();
    peer.addEventListener('icegatheringstatechange', look);
    look();
    setTimeout(resolve, ${GATHER_MS});
  });
}`;
