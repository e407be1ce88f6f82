import { cacheBlob } from '../browser/fileStore';
import { images } from './images.web';
import type { PickedMedia, Picker } from './picker.types';
import { videoFiles } from './videoFiles.web';

// The picker comes with every start, its windows once one opens.
const captureDialog = async () => (await import('../browser/captureDialog')).captureDialog;
const cropDialog = async () => (await import('../browser/cropDialog')).cropDialog;

const accepted = { photo: 'image/*', video: 'video/*' } as const;

export const picker: Picker = {
  async fromLibrary({ kinds, limit = 1, crop }) {
    const chosen = await chosenFiles(kinds.map((kind) => accepted[kind]).join(), limit > 1);
    const items: PickedMedia[] = [];
    for (const file of chosen.slice(0, limit)) {
      const kept = crop ? await (await cropDialog())(file, crop) : file;
      if (kept) items.push(await itemOf(kept, extensionOf(file)));
    }
    return items.length > 0 ? { status: 'picked', items } : { status: 'cancelled' };
  },
  async fromCamera({ kind, maxSeconds }) {
    try {
      const taken = await (await captureDialog())(kind, maxSeconds);
      return taken ? { status: 'picked', items: [taken] } : { status: 'cancelled' };
    } catch (error) {
      if (error instanceof DOMException && error.name === 'NotAllowedError') return { status: 'denied' };
      throw error;
    }
  },
  async documents() {
    const chosen = await chosenFiles('', true);
    if (chosen.length === 0) return { status: 'cancelled' };
    const items = chosen.map(async (file) => ({
      uri: await cacheBlob(file, extensionOf(file)),
      name: file.name,
      size: file.size,
      type: file.type || undefined,
    }));
    return { status: 'picked', items: await Promise.all(items) };
  },
  /** The windows belong to the page, and go with it. */
  interrupted: async () => [],
};

/** Opens the browser's own file window, which it does only right after a press. */
function chosenFiles(accept: string, multiple: boolean): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple, hidden: true });
  document.body.append(input); // some browsers forget a field that is not in the page
  return new Promise((resolve) => {
    const done = () => {
      input.remove();
      resolve([...(input.files ?? [])]);
    };
    input.addEventListener('change', done);
    input.addEventListener('cancel', done);
    input.click();
  });
}

async function itemOf(file: Blob, extension: string): Promise<PickedMedia> {
  if (!file.type.startsWith('video/')) {
    const uri = await cacheBlob(file, file.type === 'image/jpeg' ? 'jpg' : extension);
    // One picture that the browser can't read must not cost the user the others.
    return { kind: 'photo', uri, ...(await images.size(uri).catch(() => ({}))) };
  }
  const uri = await cacheBlob(file, extension);
  return { kind: 'video', uri, ...(await videoFiles.facts(uri).catch(() => ({}))) };
}

const extensionOf = ({ name }: File) => /\.(\w+)$/.exec(name)?.[1]?.toLowerCase() ?? 'bin';
