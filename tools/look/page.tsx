/// <reference types="vite/client" />
import type { ComponentType } from 'react';
import { createRoot } from 'react-dom/client';
import { loadFaces } from '@/design/type/loadFaces';
import { engineAtRest } from '@/platform/browser/drawingEngine';
import { show } from '@/testing/stage';

/** Every `*.look.tsx` exports components; each is one picture: a component or a screen in one of its states. */
const files = import.meta.glob<Record<string, ComponentType>>('/src/**/*.look.tsx');

async function drawOne(file: string, name: string) {
  const Look = (await files[file]?.())?.[name];
  await loadFaces();
  if (Look) show(<Look />);
  await new Promise((done) => setTimeout(done, 300)); // what needs the drawing engine has asked for it
  await engineAtRest();
  document.title = `${name} is drawn`;
}

async function drawAll() {
  const looks = await Promise.all(
    Object.entries(files).map(async ([file, load]) => Object.keys(await load()).map((name) => ({ file, name }))),
  );
  const page = document.body.appendChild(document.createElement('main'));
  createRoot(page).render(
    looks.flat().map(({ file, name }) => (
      <figure key={file + name} data-file={file} data-name={name}>
        <figcaption>
          {file.replace('/src/', '').replace('.look.tsx', '')}, {name}
        </figcaption>
        <iframe loading="lazy" title={name} src={`?${new URLSearchParams({ file, name })}`} />
      </figure>
    )),
  );
}

// The stage has an address of its own by then, and nothing lies there.
const { href } = location;
import.meta.hot?.on('vite:beforeFullReload', () => history.replaceState(null, '', href));

const asked = new URLSearchParams(location.search);
void (asked.has('file') ? drawOne(asked.get('file') ?? '', asked.get('name') ?? '') : drawAll());
