import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { createHeldPictures } from './heldPictures';

it('draws a picture again once something that it leads to has changed, or until it has passed', () => {
  const root = mkdtempSync(join(tmpdir(), 'velmora-pictures-'));
  onTestFinished(() => rmSync(root, { recursive: true }));
  const write = (file: string, text: string) => {
    mkdirSync(dirname(join(root, file)), { recursive: true });
    writeFileSync(join(root, file), text);
  };
  const held = () => createHeldPictures(root).held.map((file) => file.slice(join(root, 'src/').length));
  const pass = (...files: string[]) => createHeldPictures(root).note(files.map((file) => join(root, 'src', file)));
  write('package-lock.json', '1');
  write('vitest.config.mts', `import { options } from './tools/browser.mts';`);
  write('tools/browser.mts', 'quick');
  write('src/a.look.tsx', `import { Card } from './card';\nimport react from 'react';`);
  write('src/b.look.tsx', `const Face = lazy(() => import('@/faces/Face'));`);
  write('src/card.tsx', `export * from\n  './tones';`);
  write('src/tones.ts', 'red');
  write('src/faces/Face.web.tsx', `import picture from '../picture.png';`);
  write('src/faces/Face.tsx', 'for phones');
  write('src/picture.png', 'light');
  expect(held()).toEqual([]);
  pass('a.look.tsx', 'b.look.tsx');
  expect(held()).toEqual(['a.look.tsx', 'b.look.tsx']);

  write('src/tones.ts', 'blue');
  expect(held()).toEqual(['b.look.tsx']);
  pass(); // the browser has crashed
  expect(held()).toEqual(['b.look.tsx']);
  write('src/picture.png', 'dark');
  expect(held()).toEqual([]);
  for (const common of ['package-lock.json', 'tools/browser.mts']) {
    pass('b.look.tsx');
    expect(held()).toEqual(['b.look.tsx']);
    write(common, '2');
    expect(held()).toEqual([]);
  }
});
