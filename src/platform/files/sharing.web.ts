import { nameOf, offerDownload } from '../browser/download';
import { blobAt } from '../browser/fileStore';
import { clipboard } from '../device/clipboard';
import { dialogs } from '../screen/dialogs';
import type { Sharing } from './sharing.types';

/** Where the browser has no share sheet, text can be copied and a file downloaded. */
export const sharing: Sharing = {
  async text(text) {
    if (await shared({ text })) return;
    if (await dialogs.confirm({ title: 'Share', message: text, action: 'Copy' })) await clipboard.write(text);
  },
  async file(address, { type, title } = {}) {
    const blob = await blobAt(address);
    const file = new File([blob], nameOf(address), { type: type ?? blob.type });
    if (!(await shared({ files: [file], title }))) offerDownload(file, file.name);
    return true;
  },
};

/** True when the sheet was shown, also when the user put it away. */
async function shared(data: ShareData): Promise<boolean> {
  if (!navigator.canShare?.(data)) return false;
  return navigator.share(data).then(
    () => true,
    (error: DOMException) => error.name === 'AbortError',
  );
}
