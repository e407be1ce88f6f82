import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Hex, type HexProps } from './Hex';

type Props = Omit<HexProps, 'photoUri'> & { userId?: string | null };

/** Somebody with their photo, as soon as it is there. */
export function PersonHex({ userId, ...hex }: Props) {
  return <Hex {...hex} photoUri={usePersonPhoto(userId)} />;
}
