/*
 * Checks when the player's videos are forgotten, with the disk and the player replaced by one
 * `phone` object that both mocks change. A marker file notes what was played, and a second one
 * keeps the debt while a player is open. State carries over between the tests, so their order
 * matters.
 */
import { expect, it, vi } from 'vitest';

const phone = vi.hoisted(() => ({ files: new Set<string>(), players: 0, kept: ['a film'] }));
vi.mock('@/platform/files/files', () => ({
  files: {
    cache: 'file:///cache/',
    write: async (file: string) => void phone.files.add(file),
    // An empty marker has size 0 and a missing file null, which is the difference `wasPlayed` goes
    // by.
    size: async (file: string) => (phone.files.has(file) ? 0 : null),
    async remove(path: string) {
      for (const file of phone.files) if (file.startsWith(path)) phone.files.delete(file);
    },
    // Cuts a nested file down to its folder: `seen/played` is listed as `seen/`.
    list: async (folder: string) =>
      [...phone.files]
        .filter((file) => file.startsWith(folder))
        .map((file) => folder + file.slice(folder.length).replace(/(?<=\/).+/, '')),
  },
}));
vi.mock('@/platform/pictures/video', () => ({
  async forgetVideos() {
    // `forgetOwed` looks for "active players" in this text and then leaves its marker for a later
    // try.
    if (phone.players > 0) throw new Error('Cannot clear cache while there are active players');
    phone.kept = [];
  },
}));

const { dropReceivedFiles } = await import('./outboxFiles');
const { forgetEndedMoments, forgetOwed, notePlayed, notePlayedMoment } = await import('./playedVideos');

it('has the player forget a video whose message is gone, as soon as no video is open', async () => {
  await notePlayed('seen');
  await dropReceivedFiles(['other']);
  expect(phone.kept).toEqual(['a film']);
  phone.players = 1;
  await dropReceivedFiles(['seen']);
  expect(phone.kept).toEqual(['a film']);
  phone.players = 0;
  await forgetOwed();
  expect(phone).toMatchObject({ kept: [], files: new Set() });
});

it('has the player forget a video whose moment has ended, and keep it until then', async () => {
  phone.kept = ['a film'];
  await notePlayedMoment('spark');
  await forgetEndedMoments(['spark', 'words']);
  expect(phone.kept).toEqual(['a film']);
  await forgetEndedMoments(['words']);
  expect(phone).toMatchObject({ kept: [], files: new Set() });
});
