import { usePersonPhoto } from '@/backend/media/personPhotos';
import type { ToneKey } from '@/backend/models/tone';
import { Hex, type HexProps } from '@/design/shapes/Hex';

type Props = Omit<HexProps, 'letter' | 'uri' | 'tone'> & { userId: string | null; name: string; tone: ToneKey };

/** Somebody else, with their photo. What stands around it says whose it is. */
export function PersonHex({ userId, name, ...hex }: Props) {
  return <Hex {...hex} letter={name} uri={usePersonPhoto(userId)} />;
}
