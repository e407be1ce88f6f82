/*
 * Compresses videos, reads their facts and takes stills, importing each native library only when a
 * call needs it. `facts` and `stills` both get their frames from `framesOf`, which makes a player
 * for that one task. The frames outlive that player, and whoever asked for them releases them.
 */
import type { VideoThumbnailOptions } from 'expo-video';
import { evenSize } from './evenSize';
import type { VideoSource } from './video.types';
import type { VideoFiles } from './videoFiles.types';

const addressOf = (path: string) => (/^(file|content):/.test(path) ? path : `file://${path}`);

export const videoFiles: VideoFiles = {
  async compress(uri, { bitRate, longSide }, onProgress) {
    const { getVideoMetaData, Video } = await import('react-native-compressor');
    const { width, height } = await getVideoMetaData(uri);
    const maxSize = evenSize(width, height, longSide);
    const options = { compressionMethod: 'manual', bitrate: bitRate, maxSize } as const;
    return addressOf(await Video.compress(uri, options, onProgress));
  },
  async facts(uri) {
    const { getVideoMetaData } = await import('react-native-compressor');
    const { duration } = await getVideoMetaData(uri);
    // Its width and height are those of the file, which phones store lying on its side.
    const [frame] = await framesOf({ uri }, [0]);
    if (!frame) throw new Error('The video has no picture.');
    // The size is read before the frame is given back.
    const { width, height } = frame;
    frame.release();
    // The duration comes in seconds: 12.3456 becomes 12346.
    return { width, height, durationMs: Math.round(duration * 1000) };
  },
  async stills(source, timesMs, box = {}) {
    const { ImageManipulator, SaveFormat } = await import('expo-image-manipulator');
    const frames = await framesOf(source, timesMs, { maxWidth: box.width, maxHeight: box.height });
    // The frames are saved side by side, and `Promise.all` still answers in the order of the
    // times.
    return Promise.all(
      frames.map(async (frame) => {
        const context = ImageManipulator.manipulate(frame);
        try {
          const image = await context.renderAsync();
          const { uri, width, height } = await image.saveAsync({ format: SaveFormat.JPEG, compress: 0.8 });
          image.release();
          return { uri, width, height };
        } finally {
          context.release();
          frame.release();
        }
      }),
    );
  },
};

async function framesOf(source: VideoSource, timesMs: readonly number[], options?: VideoThumbnailOptions) {
  const { createVideoPlayer } = await import('expo-video');
  const player = createVideoPlayer(source);
  try {
    // The `await` matters: without it `finally` would release the player while the thumbnails are
    // still being made.
    return await player.generateThumbnailsAsync(
      timesMs.map((time) => time / 1000),
      options,
    );
  } finally {
    player.release();
  }
}
