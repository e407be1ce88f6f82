import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { StripeBox } from '../kit/media';

/** Of a photo that hasn't told its size. */
export const USUAL_RATIO = 4 / 3;
/** Width over height. A taller photo has room at its sides. */
const NARROWEST = 0.75;

type Props = {
  uri: string | null;
  cacheKey?: string;
  /** Width over height, until the picture tells. */
  ratio?: number;
};

/** A photo as it is, with nothing cut off. */
export function WholePhoto({ uri, cacheKey, ratio = USUAL_RATIO }: Props) {
  const [told, setTold] = useState<number | null>(null);
  return (
    <StripeBox style={{ aspectRatio: Math.max(told ?? ratio, NARROWEST) }}>
      <MovingPicture
        uri={uri}
        cacheKey={cacheKey}
        fit="contain"
        onLoad={({ width, height }) => width > 0 && height > 0 && setTold(width / height)}
        style={StyleSheet.absoluteFill}
      />
    </StripeBox>
  );
}
