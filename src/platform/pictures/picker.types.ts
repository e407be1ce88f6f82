export type PickedMedia = {
  kind: 'photo' | 'video';
  uri: string;
  /** Pixels, missing when the phone does not tell. */
  width?: number;
  height?: number;
  /** Of a video, missing when the phone does not tell. */
  durationMs?: number;
};

/** `picked` holds at least one item. */
export type Picked<Item> = { status: 'picked'; items: Item[] } | { status: 'cancelled' } | { status: 'denied' };

export type PickedDocument = { uri: string; name: string; /** Bytes. */ size?: number; type?: string };

/** The phone's own windows for choosing and taking pictures. They ask for the permissions that they need. */
export type Picker = {
  /** `crop` lets the user cut one photo to a fixed shape, given as width and height. */
  fromLibrary(options: {
    kinds: readonly PickedMedia['kind'][];
    limit?: number;
    crop?: readonly [number, number];
  }): Promise<Picked<PickedMedia>>;
  fromCamera(options: { kind: PickedMedia['kind']; maxSeconds?: number }): Promise<Picked<PickedMedia>>;
  /** Files of any type, copied into the cache. */
  documents(): Promise<Exclude<Picked<PickedDocument>, { status: 'denied' }>>;
  /**
   * What was picked or taken when the phone ended the app behind the window. Answers it once. `since` tells when a window
   * was opened (ms) that the app has not come back from.
   */
  interrupted(since?: number): Promise<PickedMedia[]>;
};
