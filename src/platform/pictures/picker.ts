/*
 * Opens the phone's own windows for photos, videos and documents and brings their answers into one
 * form: picked with items, cancelled or denied. The libraries are loaded when first needed. Each
 * window runs inside holdingRestart, so that the app isn't restarted while the user is away in it.
 * If the phone ended the app all the same, interrupted looks for the result afterwards, first with
 * the library and then in its cache folder.
 */
import type { ImagePickerAsset, ImagePickerResult } from 'expo-image-picker';
import { holdingRestart } from '@/restartHold';
import { device } from '../device/device';
import type { PickedMedia, Picker } from './picker.types';

const mediaTypes = { photo: 'images', video: 'videos' } as const;

/** From this Android on, the system's own window hands over what the user chose, and nothing else needs to be allowed. */
const PICKS_WITHOUT_ASKING = 33;

export const picker: Picker = {
  async fromLibrary({ kinds, limit = 1, crop }) {
    const library = await import('expo-image-picker');
    // A device that tells no API level counts as 33 and isn't asked. Level 32 is, and a refusal
    // ends here before any window opens.
    if ((device.apiLevel ?? PICKS_WITHOUT_ASKING) < PICKS_WITHOUT_ASKING) {
      const { granted } = await library.requestMediaLibraryPermissionsAsync();
      if (!granted) return { status: 'denied' };
    }
    const choosing = library.launchImageLibraryAsync({
      mediaTypes: kinds.map((kind) => mediaTypes[kind]),
      allowsMultipleSelection: limit > 1,
      selectionLimit: limit,
      allowsEditing: crop !== undefined,
      aspect: crop && [...crop],
      quality: 1,
      exif: false,
    });
    return pickedOf(await holdingRestart(choosing));
  },
  async fromCamera({ kind, maxSeconds }) {
    const library = await import('expo-image-picker');
    // Unlike the choice from the library, the camera needs permission on every version.
    const { granted } = await library.requestCameraPermissionsAsync();
    if (!granted) return { status: 'denied' };
    const filming = library.launchCameraAsync({
      mediaTypes: mediaTypes[kind],
      videoMaxDuration: maxSeconds,
      quality: 1,
      exif: false,
    });
    return pickedOf(await holdingRestart(filming));
  },
  async documents() {
    const { getDocumentAsync } = await import('expo-document-picker');
    // Copies go into the cache, so the addresses stay readable after the window has closed.
    const choosing = getDocumentAsync({ type: '*/*', multiple: true, copyToCacheDirectory: true });
    const { assets } = await holdingRestart(choosing);
    // Covers both no list, as after backing out, and an empty one.
    if (!assets?.length) return { status: 'cancelled' };
    return {
      status: 'picked',
      items: assets.map(({ uri, name, size, mimeType }) => ({ uri, name, size, type: mimeType })),
    };
  },
  async interrupted(since) {
    const { getPendingResultAsync } = await import('expo-image-picker');
    const result = await getPendingResultAsync();
    // A pending result may also be an error, which has no assets, hence the look for the field.
    // What the library knows goes before any file found, as it includes the sizes.
    if (result && 'assets' in result && result.assets?.length) return result.assets.map(itemOf);
    // Without a time there is no telling a new file from one of an earlier session, so nothing is
    // guessed.
    return since === undefined ? [] : newestSince(since);
  },
};

/** The type-check of the browser knows nothing of a phone's folders. */
type PickedFolder = { exists: boolean; list(): { uri: string; modificationTime: number; size: number }[] };

/** The library keeps a result only if Android says that the app will end, and mostly it doesn't. The file is there. */
async function newestSince(time: number): Promise<PickedMedia[]> {
  const { Directory, Paths } = await import('expo-file-system');
  const folder = new Directory(Paths.cache, 'ImagePicker') as unknown as PickedFolder;
  // A file of exactly the given time is left out, and so is one of 0 bytes, which holds no
  // picture. A folder that doesn't exist counts as empty.
  const [newest] = (folder.exists ? folder.list() : [])
    .filter(({ modificationTime, size }) => modificationTime > time && size > 0)
    .sort((a, b) => b.modificationTime - a.modificationTime);
  // The file's ending is all there is to tell the kind: .mp4 in any case is a video, everything
  // else a photo. Sizes stay unknown.
  return newest ? [{ kind: /\.mp4$/i.test(newest.uri) ? 'video' : 'photo', uri: newest.uri }] : [];
}

function pickedOf({ assets }: ImagePickerResult) {
  return assets?.length ? { status: 'picked' as const, items: assets.map(itemOf) } : { status: 'cancelled' as const };
}

/** The library reports 0 for what it does not know. */
function itemOf({ type, uri, width, height, duration }: ImagePickerAsset): PickedMedia {
  // The || turns 0 and null alike into undefined, so nobody divides by a width of 0. A type other
  // than video, or none, counts as a photo.
  return {
    kind: type === 'video' ? 'video' : 'photo',
    uri,
    width: width || undefined,
    height: height || undefined,
    durationMs: duration || undefined,
  };
}
