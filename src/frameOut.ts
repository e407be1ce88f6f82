const FRAME_MS = 20;

/**
 * Until the frame is out that is being drawn. For requests that nobody waits for: to send one takes as long as to draw a
 * message.
 */
export const frameOut = (): Promise<void> => new Promise((resolve) => setTimeout(resolve, FRAME_MS));
