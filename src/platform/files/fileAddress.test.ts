/*
 * Checks that a name as people write it survives as part of a path, and that an address that is
 * already encoded passes unchanged.
 */
import { expect, it } from 'vitest';
import { fileAddress } from './fileAddress';

it.each(['Bill #3.pdf', 'what?.txt', '50% off.pdf', 'photo[1].jpg', 'a|b^c.txt', 'Übersicht “neu”.pdf'])(
  'keeps the whole name of %s',
  (name) => {
    const { href, pathname } = new URL(fileAddress(`file:///cache/chat-files/1/${name}`));
    // Only the path is compared, so a "#" or "?" that was left as it is would cut the name short
    // here.
    expect(decodeURIComponent(pathname)).toBe(`/cache/chat-files/1/${name}`);
    expect(href).toMatch(/^[\w%:/.~-]+$/); // nothing that the phone would take for more than a path
  },
);

it('leaves an address alone that a library has made', () => {
  for (const address of ['file:///cache/My%20plan%20%5B1%5D.pdf', 'content://media/picker/0?a=1#b']) {
    expect(fileAddress(address)).toBe(address);
  }
});
