/*
 * Gathers the functions of the backend, the phone and WebRTC into the one object through which a
 * room reaches them. Most are passed on as they are; a few are wrapped to fit the shape that the
 * room expects.
 */
import { report } from '@/backend/client/report';
import { serverNow } from '@/backend/client/serverClock';
import { syncServerClock } from '@/backend/client/syncServerClock';
import { wake } from '@/backend/push/wake';
import { watchIce } from '@/calls/session/iceServers';
import { pausesForTalk } from '@/platform/sound/callSound';
import { clipboard } from '@/platform/device/clipboard';
import { isInFront, onFrontChange } from '@/platform/background/foreground';
import { webrtc } from '@/platform/sound/webrtc';
import { roomMembers } from '@/rooms/members';
import { onBlockChange } from '@/rooms/people/blocks';
import { onBeaconChange } from '@/rooms/sharing';
import { describeItem, resolveLink, scanLink } from '../data/links';
import { fillDetails, forget, readHistory, readSession, saveProgress, saveSession } from '../data/sessions';
import { watchLine } from '../data/watchLine';
import { readWatchControl } from '../watchControl';
import type { WatchCalls } from './core';

/** What a room needs, from the app's own backend and phone. */
export const watchCalls: WatchCalls = {
  line: watchLine,
  readSession,
  saveSession,
  saveProgress,
  readHistory,
  fillDetails,
  forget,
  readControl: readWatchControl,
  readMembers: roomMembers,
  // Joins two sources into one listener. A beacon change calls it without a user, a new block with
  // the id of whoever was blocked, and an unblocking doesn't call it. The caller must call the
  // returned function, which releases both.
  onPeopleChange(roomId, me, listener) {
    const releases = [
      onBeaconChange(roomId, me, () => listener()),
      onBlockChange((userId, isBlocked) => isBlocked && listener(userId)),
    ];
    return () => releases.forEach((release) => release());
  },
  scanLink,
  resolveLink,
  describeItem,
  wake: (roomId) => wake({ kind: 'watch', roomId }),
  syncServerClock,
  serverNow,
  isInFront,
  pausesForTalk,
  onFrontChange,
  // Wrapped so that read is called on clipboard itself and not as a loose function.
  readClipboard: () => clipboard.read(),
  readIce: watchIce,
  capture: webrtc,
  report,
};
