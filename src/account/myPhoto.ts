import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { files } from '@/platform/files/files';
import { notePhotoPaths } from '@/backend/media/personPhotos';
import { extensionOf, removeFiles, stamp, storeFile } from '@/backend/media/storedFiles';

/** Shows the user with a new photo from now on, and answers where it lies. */
export async function setMyPhoto(file: string, oldPath?: string | null): Promise<string> {
  const me = await myUserId();
  const { ext, type } = extensionOf(file);
  const path = `${me}/${stamp()}.${ext}`;
  await storeFile('avatars', path, await files.readBytes(file), type);
  await replacePath(me, path, oldPath);
  return path;
}

export async function clearMyPhoto(oldPath?: string | null): Promise<void> {
  await replacePath(await myUserId(), null, oldPath);
}

/** The old file goes only when the profile really names the new one. */
async function replacePath(me: string, path: string | null, oldPath: string | null | undefined) {
  // An update that meets no row is no error, so the row is read back.
  await ask(supabase.from('profiles').update({ photo_path: path }).eq('id', me).select('id').single());
  notePhotoPaths({ [me]: path });
  if (!oldPath || oldPath === path) return;
  await removeFiles('avatars', [oldPath]).catch(reported('media.avatar.remove'));
}
