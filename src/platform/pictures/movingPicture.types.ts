import type { StyleProp, ViewStyle } from 'react-native';

export type MovingPictureProps = {
  /** Null while it isn't known. What is kept under the key shows all the same. */
  uri: string | null;
  /** Bucket and path of a private file. Its address changes by the hour, and under this the phone knows it again. */
  cacheKey?: string;
  /** Shows until the picture does. */
  still?: string;
  /** Whether it covers its box, which is the usual, or fits into it whole. */
  fit?: 'cover' | 'contain';
  /** Told with the proportions of the picture. */
  onLoad?: (size: { width: number; height: number }) => void;
  /** It can't be shown from this address. */
  onError?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** Removes all pictures that are kept, as before another person uses the phone. */
export type ForgetPictures = () => Promise<void>;
