import type { Clipboard } from './clipboard.types';

export const clipboard: Clipboard = {
  read: () => navigator.clipboard.readText(),
  async write(text) {
    if (navigator.clipboard) return navigator.clipboard.writeText(text);
    // A page opened over plain http from another machine has only the old way.
    const field = Object.assign(document.createElement('textarea'), { value: text });
    document.body.append(field);
    field.select();
    const copied = document.execCommand('copy');
    field.remove();
    if (!copied) throw new Error('The browser did not let the page copy.');
  },
};
