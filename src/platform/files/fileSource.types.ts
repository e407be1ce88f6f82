import type { VideoSource } from '../pictures/video.types';

/**
 * What an image can be given to show a file of the app, or an address of the web that wants headers: the source itself
 * on the phone, an address of the page's own in a browser, which is null until it is ready. Any other address comes back
 * as it is. The players take all of them directly.
 */
export type UseFileSource = (source: VideoSource | null) => VideoSource | null;
