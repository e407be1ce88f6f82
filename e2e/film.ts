import { cacheBlob } from '@/platform/browser/fileStore';
import { record } from '@/platform/browser/record';

export const seconds = (count: number) => new Promise((resolve) => setTimeout(resolve, count * 1_000));

/** A short film by the page's camera, as a picker would hand it over. */
export async function film(): Promise<string> {
  const stream = await navigator.mediaDevices.getUserMedia({ video: true, audio: true });
  const recording = record(stream, 'video');
  await seconds(2);
  recording.stop();
  for (const track of stream.getTracks()) track.stop();
  return cacheBlob(await recording.file, 'mp4');
}
