/// <reference types="vite/client" />
import type { ComponentType } from 'react';
import { createRoot } from 'react-dom/client';
import { Dimensions } from 'react-native';
import { loadFaces } from '@/design/type/loadFaces';
import { engineAtRest } from '@/platform/browser/drawingEngine';
import { show } from '@/testing/stage';

/** Every `*.look.tsx` exports components; each is one picture: a component or a screen in one of its states. */
const files = import.meta.glob<Record<string, ComponentType>>('/src/**/*.look.tsx');

async function drawOne(file: string, name: string, text: number) {
  const Look = (await files[file]?.())?.[name];
  await loadFaces();
  Object.assign(Dimensions.get('window'), { fontScale: text }); // a browser has no such setting
  if (Look) show(<Look />);
  await new Promise((done) => setTimeout(done, 300)); // what needs the drawing engine has asked for it
  await engineAtRest();
  if (text !== 1) enlarge(text);
  document.title = `${name} is drawn`;
}

/** Letters in pictures keep their size, as they do on a phone. All else grows fully, also what has a limit there. */
function enlarge(by: number) {
  const letters = [...document.querySelectorAll<HTMLElement>('[class*=css-text]')].filter(
    (text) => !text.closest('[aria-hidden=true], svg'),
  );
  const sizes = letters.map((text) => {
    const { fontSize, lineHeight } = getComputedStyle(text);
    return [fontSize, lineHeight].map((size) => `${Number.parseFloat(size) * by}px`);
  });
  letters.forEach(({ style }, at) => ([style.fontSize = '', style.lineHeight = ''] = sizes[at] ?? []));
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
const { file, name = '', text = 1 } = Object.fromEntries(asked);
void (file ? drawOne(file, name, Number(text)) : drawAll());
