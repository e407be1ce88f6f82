import { inboxTopic } from '@/backend/realtime/topics';
import type { IceServer } from '@/platform/sound/webrtc.types';
import type { CallSignal } from './callSignal';
import type { RemovalGate } from './removalGate';

/** One member's end of a call's signalling. */
export type Inbox = {
  /** Settles once the join was asked for; how it went, `onStatus` is told. */
  join(onStatus: (status: string, error?: Error) => void): Promise<void>;
  remove(): Promise<unknown>;
};

/** The way between the phones of a call. One serves the whole app, so that its calls keep out of each other's way. */
export type CallRoad = {
  /**
   * Sends the messages of all calls one after the other: what is overtaken by the next is dropped where it arrives.
   * Never fails; settles when it is out.
   */
  say(callKey: string, message: CallSignal): Promise<void>;
  /** The same for a message that may arrive in any order. */
  sayAside(callKey: string, message: CallSignal): Promise<void>;
  openInbox(callKey: string, userId: string, hear: (message: unknown) => void): Inbox;
  /** The inbox of that name which the client still has. */
  leftInbox(name: string): Pick<Inbox, 'remove'> | undefined;
  gate: RemovalGate;
  prefetchRelays(): Promise<void>;
  iceServers(): IceServer[];
  /** Finds out whether realtime is still connected, and connects it anew if not. */
  checkRealtime(): void;
};

export const callTopic = (callKey: string) => `call:${callKey}`;
export const inboxName = (callKey: string, userId: string) => inboxTopic(callTopic(callKey), userId);
