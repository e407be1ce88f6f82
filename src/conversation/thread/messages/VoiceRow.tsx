import type { ReactNode } from 'react';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import type { ToneKey } from '@/backend/models/tone';
import { useVoicePlayback } from '@/expressions/voice/useVoicePlayback';
import { useKeptNote } from '@/rooms/files/receivedFiles';
import { barsFrom } from '../../base/barsFrom';
import { VoiceBubble } from '../../base/VoiceBubble';
import type { Pending } from '../threadRow';
import { lineStatus } from './lineStatus';
import type { RowReader, RowSender } from './rowPeople';

type Props = {
  /** The note plays on under these while its line is out of sight. */
  roomId: string;
  messageId: string;
  /** None until it is signed. */
  uri: string | null;
  /** Where the backend keeps it, once it was sent. */
  path?: string | null;
  /** As in 1:05. */
  length: string;
  mine: boolean;
  meta: string;
  sender?: RowSender;
  showSender?: boolean;
  readers?: readonly RowReader[];
  onHold?: () => void;
  pending?: Pending;
  fresh?: boolean;
  /** From 0 to 100. */
  peaks?: readonly number[] | null;
  /** The sender's, where they aren't shown. */
  tone?: ToneKey;
  reactions?: ReactNode;
};

/** A voice note. */
export function VoiceRow({
  roomId,
  messageId,
  uri,
  path,
  length,
  meta,
  sender,
  showSender = false,
  readers,
  pending,
  peaks,
  ...bubble
}: Props) {
  const { kept, keep } = useKeptNote(messageId, path);
  const address = kept ?? uri;
  const playback = useVoicePlayback(address, length, { roomId, messageId });
  const player = {
    ...playback,
    toggle() {
      playback.toggle();
      void keep();
    },
  };
  const photo = usePersonPhoto(sender?.userId);
  const isAwaited = address === null && !pending;
  return (
    <VoiceBubble
      {...bubble}
      showSender={showSender}
      bars={barsFrom((peaks ?? []).map((peak) => peak / 100))}
      duration={length}
      player={player}
      meta={isAwaited ? `${meta} · loading` : lineStatus(meta, pending)}
      hasFailed={pending === 'failed'}
      sender={sender && { name: sender.name, letter: sender.name, tone: sender.tone, uri: photo }}
      readers={readers?.map(({ key, letter, tone }) => ({ id: key, letter, tone }))}
    />
  );
}
