/** Where a private file can be fetched, and until when that address is used. */
export type SignedMedia = { url: string; until: number } | 'refused' | 'failed';
