import { Image } from 'expo-image';
import { useState } from 'react';
import type { ImageStyle, StyleProp } from 'react-native';
import type { ForgetPictures, MovingPictureProps } from './movingPicture.types';

/** An address where nothing is: a picture that is asked for there can only be one that the phone keeps. */
const NOWHERE = 'https://kept.invalid/';

/** A picture, which plays when it is an animation. It is decoration: what stands around it has the label. */
export function MovingPicture({ uri, cacheKey, still, fit = 'cover', onLoad, onError, style }: MovingPictureProps) {
  const { address, fail } = useSteadyAddress(uri ?? (cacheKey ? NOWHERE : null), cacheKey);
  return (
    <Image
      key={address} // the native view takes another address of the same picture for no change, also after a failure
      source={address ? { uri: address, cacheKey } : null}
      placeholder={still ? { uri: still } : null}
      contentFit={fit}
      placeholderContentFit={fit}
      accessibilityIgnoresInvertColors
      onLoad={({ source }) => onLoad?.(source)}
      onError={() => {
        fail();
        onError?.();
      }}
      style={style as StyleProp<ImageStyle>}
    />
  );
}

/** Holds on to the address of a picture with a key, and takes its newest one only when that fails. */
function useSteadyAddress(newest: string | null, key: string | undefined) {
  const [tried, setTried] = useState({ address: newest, key, hasFailed: false });
  const isSteady = key !== undefined && key === tried.key && !tried.hasFailed;
  if (!isSteady && (newest !== tried.address || key !== tried.key)) {
    setTried({ address: newest, key, hasFailed: false });
  }
  return { address: tried.address, fail: () => setTried({ ...tried, hasFailed: true }) };
}

export const forgetPictures: ForgetPictures = async () => {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
};
