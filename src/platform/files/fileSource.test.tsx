import { StrictMode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, it, vi } from 'vitest';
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
  const shown = async () => (await fetch(box.textContent ?? '')).text();
  root.render(<Picture uri={file} />);
  await vi.waitFor(() => expect(box.textContent).toMatch(/^blob:/));
  expect(await shown()).toContain('svg');
  root.render(<Picture uri={`${location.origin}/echo/200`} headers={{ apikey: 'public' }} />);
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
  const addresses = [7_100, 7_000].map((side) => `data:image/svg+xml,${encodeURIComponent(drawing(side))}`);
  root.render(addresses.map((uri) => <Picture key={uri} uri={uri} />));
  await vi.waitFor(() => expect(box.textContent).toBe(addresses[1]));
  root.unmount();
  const again = createRoot(box);
  flushSync(() => again.render(addresses.map((uri) => <Picture key={uri} uri={uri} />)));
  expect(box.textContent).toBe(addresses[1]); // at once
  again.unmount();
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
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(release).not.toHaveBeenCalled();
  root.unmount();
  await vi.waitFor(() => expect(release).toHaveBeenCalledOnce());
});
