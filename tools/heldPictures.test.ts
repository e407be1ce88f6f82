import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { createHeldPictures } from './heldPictures';

it('draws a picture again once something that it leads to has changed, or when it failed', () => {
  const root = mkdtempSync(join(tmpdir(), 'velmora-pictures-'));
  onTestFinished(() => rmSync(root, { recursive: true }));
  const write = (file: string, text: string) => {
    mkdirSync(dirname(join(root, file)), { recursive: true });
    writeFileSync(join(root, file), text);
  };
  const held = () => createHeldPictures(root).held.map((file) => file.slice(join(root, 'src/').length));
  write('package-lock.json', '1');
  write('src/a.look.tsx', `import { Card } from './card';\nimport react from 'react';`);
  write('src/b.look.tsx', `const Face = lazy(() => import('@/faces/Face'));`);
  write('src/card.tsx', `export * from\n  './tones';`);
  write('src/tones.ts', 'red');
  write('src/faces/Face.web.tsx', `import picture from '../picture.png';`);
  write('src/faces/Face.tsx', 'for phones');
  write('src/picture.png', 'light');
  expect(held()).toEqual([]);
  createHeldPictures(root).note([]);
  expect(held()).toEqual(['a.look.tsx', 'b.look.tsx']);

  write('src/tones.ts', 'blue');
  expect(held()).toEqual(['b.look.tsx']);
  write('src/picture.png', 'dark');
  expect(held()).toEqual([]);
  createHeldPictures(root).note([join(root, 'src/a.look.tsx')]);
  expect(held()).toEqual(['b.look.tsx']);
  write('package-lock.json', '2');
  expect(held()).toEqual([]);
});
