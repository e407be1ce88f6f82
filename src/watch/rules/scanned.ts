/** What a playable address leads to. */
export type ScannedPlay = {
  url: string;
  stream: 'file' | 'hls' | 'dash';
  media: 'video' | 'audio' | 'unknown';
  title: string | null;
  thumbnail?: string;
  sourceName?: string;
};

/** What was found out about an item that came without a title or a picture. */
export type ItemDetails = { title: string | null; thumbnail: string | null; sourceName: string | null };
