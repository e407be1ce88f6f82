import { fileAddress } from './fileAddresses';
import { blobAt } from './fileStore';

/** Something that a media element can load, until it is released. */
export type MediaAddress = { url: string; release(): void };

/** Elements load addresses of the web themselves, in pieces. Files and addresses with headers they can only get whole. */
export async function mediaAddress(uri: string, headers?: Record<string, string>): Promise<MediaAddress> {
  if (!uri.startsWith('file:') && !headers) return { url: uri, release: () => undefined };
  if (!headers) return fileAddress(uri, () => blobAt(uri));
  const url = URL.createObjectURL(await fetched(uri, headers));
  return { url, release: () => URL.revokeObjectURL(url) };
}

async function fetched(uri: string, headers: Record<string, string>): Promise<Blob> {
  const answer = await fetch(uri, { headers });
  if (!answer.ok) throw new Error(`The server answered ${answer.status}.`);
  return answer.blob();
}
