import type { VideoSource } from '../pictures/video.types';

/**
 * What an image can be given to show a file of the app or an address of the web: the source itself on the phone, which
 * scales pictures down by itself. In a browser it is an address that the page can show, null until it is ready, and for
 * good when the picture is too large to be drawn. The players take all of them directly.
 */
export type UseFileSource = (source: VideoSource | null) => VideoSource | null;
