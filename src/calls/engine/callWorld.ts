import type { WakeBody } from '@/backend/models/push';
import type { RingWire } from '@/backend/models/ring';
import type { FinishedRings } from '@/backend/push/finishedRings';
import type { Permissions } from '@/platform/device/permissions.types';
import type { Room, RoomMember } from '@/rooms/room';
import type { Store } from '@/store';
import type * as callSounds from '../phone/callSounds';
import type { keepJsAwake } from '../phone/callService';
import type { clearRing, showRing } from '@/backend/push/ringNotices';
import type * as nativeRing from '../phone/nativeRing';
import type * as telecom from '../phone/telecom';
import type { RingLine } from '../ring/ringLine';
import type { RingOutcome } from '../ring/ringOutcome';
import type { CallRoad } from '../session/callRoad';
import type { CallState } from '../session/callState';
import type { SessionPhone } from '../session/sessionCore';

/** Who uses the phone, and what calls have to know of them. Ends with their sign-out. */
export type Stay = {
  userId: string;
  name(): string;
  rooms: Pick<Store<Room[]>, 'get' | 'subscribe'>;
  /** The rooms are known, and not just empty for want of an answer. */
  hasRooms(): boolean;
  /** Throws while the app can't navigate yet. */
  go(how: 'push' | 'replace', path: string): void;
};

/** The phone and the backend, as far as calls need them. */
export type CallWorld = {
  phone: SessionPhone;
  road: CallRoad;
  finished: FinishedRings;
  /** Whether the user wants sounds, and whenever that changes. */
  sounds: { on(): boolean; onChange(listener: () => void): () => void };
  tones: Pick<typeof callSounds, 'startRingback' | 'stopRingback' | 'startRingtone' | 'stopRingtone' | 'playConnect'>;
  native: typeof nativeRing;
  /** Stand in for the phone's own ring screen, where there is none. */
  notices: { showRing: typeof showRing; clearRing: typeof clearRing };
  telecom: typeof telecom;
  permissions: Pick<Permissions, 'read' | 'ask'>;
  /** Hears the data of each push that arrives while the app runs in front. */
  onPush(listener: (data: unknown) => void): () => void;
  holdRealtime(): () => void;
  keepJsAwake: typeof keepJsAwake;

  ringLine(roomId: string, userId: string, onMessage: (message: RingWire) => void): RingLine;
  /** Reports a failure, and still rejects. */
  sendRing(roomId: string, message: RingWire): Promise<number>;
  ringOutcome(roomId: string, ringId: string): Promise<RingOutcome | 'absent' | null>;
  wake(body: WakeBody): Promise<number>;
  darkUntil(roomId: string, userId: string): Promise<string | null>;
  missedWhileDark(roomId: string, userId: string, media: 'audio' | 'video'): Promise<void>;
  roomMembers(roomId: string): Promise<RoomMember[]>;
  onBackOnline(listener: () => void): () => void;
  blockedUserIds(): Promise<string[]>;
  onBlockChange(listener: (userId: string, isBlocked: boolean) => void): () => void;
  /** Hears of each state of each call that this phone is in. */
  noteState(callKey: string, device: string, state: CallState): void;
  sendMessage(roomId: string, memberId: string, text: string): Promise<unknown>;
};
