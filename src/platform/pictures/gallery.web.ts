import { nameOf, offerDownload } from '../browser/download';
import { blobAt } from '../browser/fileStore';
import type { SaveToGallery } from './gallery.types';

/** A page can't reach the device's photos. The file goes where the browser keeps downloads. */
export const saveToGallery: SaveToGallery = async (file) => {
  offerDownload(await blobAt(file), nameOf(file));
  return 'saved';
};
