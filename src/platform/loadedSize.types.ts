import type { ImageLoadEvent } from 'react-native';

/** The pixels of a picture that an `Image` has just loaded; null when it doesn't tell. */
export type LoadedSize = (event: ImageLoadEvent) => { width: number; height: number } | null;
