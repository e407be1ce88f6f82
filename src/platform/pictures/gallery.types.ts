/** Puts a photo or video of the app among the phone's own. Asks for that permission alone. */
export type SaveToGallery = (file: string) => Promise<'saved' | 'denied'>;
