import { reported } from '@/backend/client/report';
import { files } from '@/platform/files/files';

/** Where the photos over the home screen lie, none of them in a folder of its own. */
export const headerPhotoFolder = () => `${files.documents}appearance/`;

/** True also when it can't be told, so that no photo is dropped for that. */
export async function headerPhotoExists(address: string): Promise<boolean> {
  return files.size(address).then(
    (size) => size !== null,
    () => true,
  );
}

const nameOf = (address: string) => address.slice(address.lastIndexOf('/') + 1);

/** Deletes every photo but this one. What stays behind harms nobody, so failures are not reported. */
export async function pruneHeaderPhotos(keep: string): Promise<void> {
  const photos = await files.list(headerPhotoFolder()).catch(() => []);
  await Promise.allSettled(
    photos.filter((photo) => nameOf(photo) !== nameOf(keep)).map((photo) => files.remove(photo)),
  );
}

/** Deletes the photo. The address comes from storage, so one that leads elsewhere is left alone. */
export async function forgetHeaderPhoto(address: string | null): Promise<void> {
  const folder = headerPhotoFolder();
  if (!address?.startsWith(folder) || !/^[\w-][\w.-]*$/.test(address.slice(folder.length))) return;
  await files.remove(address).catch(reported('headerPhoto.forget'));
}
