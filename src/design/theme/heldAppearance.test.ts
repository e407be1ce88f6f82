/*
 * Runs the held appearance against the storage, with file removals only recorded. Most of it is
 * about timing: a read is held back while an edit or a reset comes in between, and then both the
 * state on show and the stored text are checked. The other tests cover unreadable text, a storage
 * that fails, and photo addresses that must not lead to a deletion.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { files } from '@/platform/files/files';
import { storage } from '@/platform/kept/storage';
import { APPEARANCE_KEY, DEFAULT_APPEARANCE, parseAppearance } from './appearance';
import { clearAppearance } from './clearAppearance';
import { holdAppearance } from './heldAppearance';
import type { Appearance } from './ThemeContext';

const photos = 'file:///documents/appearance/';
const old: Appearance = { ...DEFAULT_APPEARANCE, accent: 'teal', headerPhoto: `${photos}header-1.jpg` };
/**
 * A missing entry is turned into the text 'null', so that it parses to null and can be told from a
 * stored appearance.
 */
const stored = async () => JSON.parse((await storage.read(APPEARANCE_KEY)) ?? 'null') as unknown;
let removed: string[];

beforeEach(async () => {
  await storage.write(APPEARANCE_KEY, JSON.stringify(old));
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(files, 'documents', 'get').mockReturnValue('file:///documents/');
  removed = [];
  vi.spyOn(files, 'remove').mockImplementation(async (path) => void removed.push(path));
});
afterEach(() => vi.restoreAllMocks());

/** Holds the next read back until it is let through. */
function slowRead() {
  // Only the next read is held back; later ones reach the storage again. So `start` has to run
  // before `clearAppearance`, or the wrong read would wait. The answer is the old appearance even
  // when the entry is gone by then. `letThrough` gets its real value when the read begins, which
  // is why the caller is handed a wrapper and not its present value.
  const read = vi.spyOn(storage, 'read');
  let letThrough = () => {};
  read.mockImplementationOnce(() => new Promise((resolve) => (letThrough = () => resolve(JSON.stringify(old)))));
  return () => letThrough();
}

// The last column names just the fields that survive; the defaults fill in the rest. "Plum" is
// dropped because the key is `plum` and the capital belongs to the label.
it.each<[string, string | null, Partial<Appearance>]>([
  ['nothing', null, {}],
  ['no JSON', '{"pref":"dark"', {}],
  ['no object', '"dark"', {}],
  ['null', 'null', {}],
  ['a list', '["dark"]', {}],
  ['wrong values', '{"pref":"auto","accent":"Plum","couplesAccent":7,"headerPhoto":{},"chatDoodles":"no"}', {}],
  [
    'one good field among bad ones',
    '{"pref":1,"accent":"ocean","chatDoodles":false}',
    { accent: 'ocean', chatDoodles: false },
  ],
])('reads %s as far as it makes sense', (_, text, read) => {
  expect(parseAppearance(text)).toEqual({ ...DEFAULT_APPEARANCE, ...read });
});

it('shows an edit made while the stored appearance loads, and lays it over that', async () => {
  const answer = slowRead();
  const { held, setters, start } = holdAppearance();
  // The set of started holders is shared by the whole module. Without the release at the end, this
  // one would still be reset by later tests.
  const release = start();
  setters.setAccent('ocean');
  expect(held.get()).toEqual({ appearance: { ...DEFAULT_APPEARANCE, accent: 'ocean' }, hydrated: false });
  answer();
  await vi.waitFor(() => expect(held.get()).toEqual({ appearance: { ...old, accent: 'ocean' }, hydrated: true }));
  expect(await stored()).toEqual({ ...old, accent: 'ocean' });
  release();
});

it('keeps the defaults when a read ends that a reset has overtaken', async () => {
  const answer = slowRead();
  const { held, setters, start } = holdAppearance();
  const release = start();
  setters.setPref('dark');
  // The reset empties the pending edit and marks the state as hydrated, so the late read finds
  // itself unwanted and neither shows nor writes anything.
  await clearAppearance();
  answer();
  // Nothing is meant to change, so there is no state to wait for. The pause gives the late read
  // its chance to do damage.
  await new Promise((done) => setTimeout(done, 10));
  expect(held.get()).toEqual({ appearance: DEFAULT_APPEARANCE, hydrated: true });
  expect(await stored()).toBeNull();
  expect(removed).toEqual([old.headerPhoto]);
  release();
});

it('goes on with what it has when the storage fails', async () => {
  vi.spyOn(storage, 'read').mockRejectedValue(new Error('no storage'));
  vi.spyOn(storage, 'write').mockRejectedValue(new Error('no storage'));
  const { held, setters, start } = holdAppearance();
  const release = start();
  setters.setAccent('sage');
  await vi.waitFor(() => expect(held.get().hydrated).toBe(true));
  setters.setPref('light');
  expect(held.get().appearance).toEqual({ ...DEFAULT_APPEARANCE, accent: 'sage', pref: 'light' });
  await clearAppearance();
  expect(held.get().appearance).toEqual(DEFAULT_APPEARANCE);
  release();
});

// The first two and the last don't start with the photo folder. The others do, but what follows is
// empty, starts with a dot or contains a slash, so it is no plain file name.
it.each([null, '', photos, `${photos}..`, `${photos}../secret`, `${photos}a/b`, 'file:///documents/owner'])(
  'deletes nothing when the stored photo is %s',
  async (headerPhoto) => {
    await storage.write(APPEARANCE_KEY, JSON.stringify({ headerPhoto }));
    await clearAppearance();
    expect(removed).toEqual([]);
  },
);
