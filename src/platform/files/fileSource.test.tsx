/*
 * Runs useFileSource in real React roots in a browser. A small component puts the address it gets
 * on the page, or notes that it got one, and the test waits for that. Pictures are made on the
 * spot, as SVG text or as JPEGs from a canvas, and go in as data addresses or through the file
 * store. The last test is about useReleased, and about who owns a thing while React repeats its
 * effects.
 */
import { StrictMode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, it, vi } from 'vitest';
import { putBlob } from '../browser/fileStore';
import { files } from './files';
import { useFileSource } from './fileSource';
import { useReleased } from '../pictures/useReleased';
import type { VideoSource } from '../pictures/video.types';

it('gives images an address that shows a file of the app, or what a server gives only with headers', async () => {
  const file = `${files.cache}dot.svg`;
  await files.write(file, '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="5"/>');
  function Picture({ uri, headers }: VideoSource) {
    const source = useFileSource({ uri, headers });
    return source && <p>{source.uri}</p>;
  }
  const box = document.body.appendChild(document.createElement('div'));
  const root = createRoot(box);
  // Fetching the address shows that it still leads to the content, not only that it looks right.
  const shown = async () => (await fetch(box.textContent ?? '')).text();
  root.render(<Picture uri={file} />);
  await vi.waitFor(() => expect(box.textContent).toMatch(/^blob:/));
  expect(await shown()).toContain('svg');
  root.render(<Picture uri={`${location.origin}/echo/200`} headers={{ apikey: 'public' }} />);
  // The echo gives back the headers it was sent, so finding the key in the content shows that the
  // request carried it.
  await vi.waitFor(async () => expect(await shown()).toContain('"apikey":"public"'));
  root.render(<Picture uri="https://velmora.example/a.png" />);
  await vi.waitFor(() => expect(box.textContent).toBe('https://velmora.example/a.png'));
  root.render(<Picture uri={`${files.cache}gone.png`} />);
  await vi.waitFor(() => expect(box.textContent).toBe(`${files.cache}gone.png`)); // and an image says that it failed
  root.unmount();
});

it('gives no picture that would stop the page, however little its file weighs', async () => {
  const drawing = (side: number) => `<svg xmlns="http://www.w3.org/2000/svg" width="${side}" height="${side}"/>`;
  const box = document.body.appendChild(document.createElement('div'));
  const root = createRoot(box);
  function Picture({ uri }: VideoSource) {
    const source = useFileSource({ uri });
    return source && <p>{source.uri}</p>;
  }
  // Two drawings of nearly the same few bytes: 7,100 each way makes 50,410,000 pixels, 7,000 makes
  // 49,000,000. The first must be held back and the second given, so the limit lies between them.
  const addresses = [7_100, 7_000].map((side) => `data:image/svg+xml,${encodeURIComponent(drawing(side))}`);
  root.render(addresses.map((uri) => <Picture key={uri} uri={uri} />));
  await vi.waitFor(() => expect(box.textContent).toBe(addresses[1]));
  root.unmount();
  const again = createRoot(box);
  // The new root has no state from before, and flushSync draws within this call. The address can't
  // have waited for a promise, so it must come from what is remembered of the first showing.
  flushSync(() => again.render(addresses.map((uri) => <Picture key={uri} uri={uri} />)));
  expect(box.textContent).toBe(addresses[1]); // at once
  again.unmount();
});

/** The picture with 7,100 pixels each way that says to be shown as 71, by the number of pixels that make an inch. */
async function hiding(jpeg: Blob): Promise<Blob> {
  const bytes = new Uint8Array(await jpeg.arrayBuffer());
  // In a JPEG, 0xff 0xc0 begins the frame header: two bytes of marker, two of length and one of
  // precision come before the height and the width. The size therefore stands 5 bytes after the
  // marker.
  const size = bytes.findIndex((byte, at) => byte === 0xff && bytes[at + 1] === 0xc0) + 5;
  // Writes height and width in one go, high byte first as JPEG wants it: 7,100 is 0x1bbc, so the
  // bytes are 1b bc 1b bc.
  new DataView(bytes.buffer).setUint32(size, (7_100 << 16) | 7_100);
  // An entry of an Exif directory has 12 bytes: name, type, a count of 1 in 32 bits and a value in
  // 32 bits, the low half first.
  const field = (name: number, type: number, value: number) => [name, type, 1, 0, value, 0];
  // The values 62 and 92 are offsets from the start of the Exif data. Its header takes 8 bytes and
  // this directory 2 + 4 × 12 + 4 = 54, so the next directory begins at 62. That one takes 2 + 2 ×
  // 12 + 4 = 30, so the resolution stands at 92. Another entry in either would shift them.
  const inches = [
    4,
    ...field(0x11a, 5, 92),
    ...field(0x11b, 5, 92),
    ...field(0x128, 3, 2),
    ...field(0x8769, 4, 62),
    0,
    0,
  ];
  const shownAs = [2, ...field(0xa002, 4, 71), ...field(0xa003, 4, 71), 0, 0];
  // The resolution is the fraction 7,200 / 1. Against the usual 72 to the inch that is a
  // hundredfold, and 7,100 / 100 = 71 agrees with the size in shownAs.
  const exif = Uint16Array.of(0x4949, 42, 8, 0, ...inches, ...shownAs, 7_200, 0, 1, 0);
  // The length of the segment counts its own 2 bytes, the 6 of the Exif name and the 100 of data.
  // That makes 108, which fits in the low byte, so the high one stays 0.
  const head = Uint8Array.of(0xff, 0xd8, 0xff, 0xe1, 0, exif.byteLength + 8);
  return new Blob([head, 'Exif\0\0', exif, bytes.slice(2)], { type: 'image/jpeg' });
}

it('gives no picture that hides how large it is, or others in it', async () => {
  // This drawing is tiny and holds no other picture, and yet it must be held back too.
  const around = new Blob(['<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'], {
    type: 'image/svg+xml',
  });
  const canvas = new OffscreenCanvas(8, 8);
  canvas.getContext('2d')?.fillRect(0, 0, 8, 8);
  const plain = await canvas.convertToBlob({ type: 'image/jpeg' });
  const told: string[] = [];
  function Picture({ uri }: VideoSource) {
    const source = useFileSource({ uri });
    if (source) told.push(uri);
    return null;
  }
  const sent = { 'hiding.jpg': await hiding(plain), 'around.svg': around, 'plain.jpg': plain };
  const uris = Object.keys(sent).map((name) => files.cache + name);
  await Promise.all(Object.values(sent).map((blob, at) => putBlob(uris[at] ?? '', blob)));
  const root = createRoot(document.createElement('div'));
  root.render(uris.map((uri) => <Picture key={uri} uri={uri} />));
  await vi.waitFor(() => expect(told).toContain(`${files.cache}plain.jpg`));
  // The pictures may be done in any order, so the two that must not appear get another 100 ms in
  // which they could turn up wrongly.
  await new Promise((next) => setTimeout(next, 100));
  expect(new Set(told)).toEqual(new Set([`${files.cache}plain.jpg`]));
  root.unmount();
});

it('reads a picture once for all who show it together, and gives it also when it can not be read', async () => {
  const canvas = new OffscreenCanvas(8, 8);
  canvas.getContext('2d')?.fillRect(0, 0, 8, 8);
  const uri = `${files.cache}face.jpg`;
  await putBlob(uri, await canvas.convertToBlob({ type: 'image/jpeg' }));
  const gone = new DOMException('gone', 'NotReadableError');
  // Comes after the file is stored, so that only the reading is disturbed. The spy makes each read
  // fail and counts the attempts as well.
  const reads = vi.spyOn(Blob.prototype, 'arrayBuffer').mockRejectedValue(gone);
  const told: string[] = [];
  function Picture({ who }: { who: string }) {
    if (useFileSource({ uri })) told.push(who);
    return null;
  }
  const root = createRoot(document.createElement('div'));
  root.render(['Ada', 'Noor'].map((who) => <Picture key={who} who={who} />));
  await vi.waitFor(() => expect(new Set(told)).toEqual(new Set(['Ada', 'Noor'])));
  expect(reads).toHaveBeenCalledOnce();
  reads.mockRestore();
  root.unmount();
});

it('keeps what a component holds until it leaves, though React tries its effects twice', async () => {
  const release = vi.fn<() => void>();
  function Holder() {
    useReleased(() => ({ release }));
    return null;
  }
  const root = createRoot(document.createElement('div'));
  root.render(
    <StrictMode>
      <Holder />
    </StrictMode>,
  );
  // In development StrictMode runs an effect, its cleanup and the effect again. A release made
  // straight from that cleanup would have been seen by the end of this wait.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(release).not.toHaveBeenCalled();
  root.unmount();
  await vi.waitFor(() => expect(release).toHaveBeenCalledOnce());
});
