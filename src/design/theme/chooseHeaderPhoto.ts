import { report } from '@/backend/client/report';
import { type PhotoPick, pickFromLibrary } from '@/backend/media/photoPicking';
import { files } from '@/platform/files/files';
import { headerPhotoFolder } from './headerPhotoFiles';

/** Lets the user pick and frame the photo over their home screen, and keeps it in a file of the app's own. */
export async function chooseHeaderPhoto(): Promise<PhotoPick> {
  const pick = await pickFromLibrary('wide');
  if (!('uri' in pick)) return pick;
  const uri = `${headerPhotoFolder()}header-${Date.now()}.jpg`;
  try {
    await files.move(pick.uri, uri); // makes the folder too
    return { uri };
  } catch (error) {
    report(error, 'headerPhoto.keep');
    return { cancelled: true };
  }
}
