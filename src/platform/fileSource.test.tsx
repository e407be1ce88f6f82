/*
 * Tests two hooks in a real React tree: one that turns a file's address into something an image
 * can show, and one that holds a thing until its component leaves. Rendering goes on after
 * `render` returns, so the tests wait for its results.
 */
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, it, vi } from 'vitest';
import { files } from './files';
import { useFileSource } from './fileSource';
import { useReleased } from './useReleased';

it('gives images an address that shows a file of the app', async () => {
  const file = `${files.cache}dot.svg`;
  await files.write(file, '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="5"/>');
  function Picture({ address }: { address: string }) {
    const source = useFileSource(address);
    return source && <p>{source}</p>;
  }
  const box = document.body.appendChild(document.createElement('div'));
  const root = createRoot(box);
  root.render(<Picture address={file} />);
  await vi.waitFor(() => expect(box.textContent).toMatch(/^blob:/));
  // Fetching the address proves that it leads to the file's content and doesn't merely look right.
  expect(await (await fetch(box.textContent ?? '')).text()).toContain('svg');
  root.render(<Picture address="https://velmora.example/a.png" />);
  await vi.waitFor(() => expect(box.textContent).toBe('https://velmora.example/a.png'));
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
  // StrictMode runs effects, cleans them up and runs them again; the wait gives a release caused
  // by that time to show.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(release).not.toHaveBeenCalled();
  root.unmount();
  await vi.waitFor(() => expect(release).toHaveBeenCalledOnce());
});
