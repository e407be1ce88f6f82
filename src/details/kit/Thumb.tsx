/*
 * Wraps a media tile in a button, adding a duration tag and a spoken label that depend on the kind
 * of item.
 */
import { Press } from '@/design/motion';
import { durationLabel, type RoomMedia } from '@/rooms/thread/roomMedia';
import { DurationTag, MediaTile } from './media';

type Props = {
  item: Pick<RoomMedia['media'][number], 'kind' | 'seconds' | 'thumbPath'>;
  uri: string | null;
  size: number;
  r?: number;
  onPress: () => void;
};

/** A photo or a video among others. */
export function Thumb({ item: { kind, seconds, thumbPath }, uri, size, r = 4, onPress }: Props) {
  // A video whose seconds are null or 0 gets no tag and is announced as plain "Video". A photo
  // gets no tag even if seconds is set.
  const length = kind === 'video' && seconds ? durationLabel(seconds) : null;
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={kind === 'photo' ? 'Photo' : length ? `Video, ${length}` : 'Video'}
      onPress={onPress}
    >
      <MediaTile uri={uri} cacheKey={thumbPath ? `media/${thumbPath}` : undefined} r={r} size={size}>
        {length && <DurationTag label={length} />}
      </MediaTile>
    </Press>
  );
}
