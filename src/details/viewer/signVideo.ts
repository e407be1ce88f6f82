import { signMedia } from '@/backend/media/signedAddresses';
import { steadySource } from '@/backend/media/steadySource';
import { playersSendHeaders } from '@/platform/pictures/playerHeaders';

/** Answers as `signMedia` does. On a phone the address stays the same, so that a video is loaded only once. */
export const signVideo: typeof signMedia = async (bucket, path, options) => {
  const signed = await signMedia(bucket, path, options);
  if (!playersSendHeaders || typeof signed === 'string') return signed;
  try {
    const { uri, headers } = await steadySource(bucket, path);
    return { ...signed, url: uri, headers };
  } catch {
    return 'failed';
  }
};
