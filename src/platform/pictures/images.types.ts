/** Pixels of the picture as it is shown, upright. */
export type ImageStep =
  /** `of` is the width of the picture that these count in: a phone may read a large one smaller. */
  | { crop: { x: number; y: number; width: number; height: number; of: number } }
  /** One side alone keeps the proportions. */
  | { resize: { width?: number; height?: number } }
  /** Degrees clockwise, in quarter turns. */
  | { rotate: number };

export type ImageFormat = { type: 'jpeg' | 'webp'; /** 0 to 1. */ quality: number };

export type StoredImage = { uri: string; width: number; height: number };

export type Images = {
  /** Writes a new picture into the cache. Nothing but the pixels goes over: no place, no time, no camera. */
  edit(uri: string, steps: readonly ImageStep[], format: ImageFormat): Promise<StoredImage>;
  /** As it is read, with its own proportions. */
  size(uri: string): Promise<{ width: number; height: number }>;
};
