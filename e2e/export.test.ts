import { execFile } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import { it, type Person } from './world';

const run = promisify(execFile);

/** One second by the page's camera or microphone. */
async function recorded({ page }: Person, kind: 'video' | 'audio'): Promise<Buffer> {
  const text = await page.evaluate(async (what) => {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true, video: what === 'video' });
    const mimeType = what === 'video' ? 'video/mp4;codecs=avc1.42E028,opus' : 'audio/mp4';
    const recorder = new MediaRecorder(stream, { mimeType });
    const piece = new Promise<Blob>((done) => (recorder.ondataavailable = ({ data }) => done(data)));
    recorder.start();
    await new Promise((done) => setTimeout(done, 1_000));
    recorder.stop();
    for (const track of stream.getTracks()) track.stop();
    return [...new Uint8Array(await (await piece).arrayBuffer())].join(' ');
  }, kind);
  return Buffer.from(text.split(' ').map(Number));
}

/** Plays each recording on the page for a moment, and answers how wide its picture is. */
const played = (page: Page) =>
  page.evaluate(() =>
    Promise.all(
      [...document.querySelectorAll<HTMLMediaElement>('video, audio')].map(async (media) => {
        media.muted = true;
        await media.play();
        while (media.currentTime === 0) await new Promise(requestAnimationFrame);
        return media instanceof HTMLVideoElement ? media.videoWidth : 'sound';
      }),
    ),
  );

const keptExports = (page: Page) =>
  page.evaluate(async () => {
    const opened = indexedDB.open('velmora-files');
    await new Promise((done) => (opened.onsuccess = done));
    const keys = opened.result.transaction('files').objectStore('files').getAllKeys();
    await new Promise((done) => (keys.onsuccess = done));
    opened.result.close();
    return keys.result.filter((key) => String(key).includes('/exports/')).length;
  });

/** A circle of the first two, which the third has left, with a message of every kind that holds a file. */
async function fullCircle(backend: Backend, [ada, noor, sam]: [Person, Person, Person]): Promise<string> {
  const [adaId, noorId, samId] = [await ada.signUp(), await noor.signUp(), await sam.signUp()];
  const profiles = `insert into profiles (id, display_name) values ($1, 'Ada'), ($2, 'Noor <s>&amp;'), ($3, 'Sam')`;
  await backend.db.query(profiles, [adaId, noorId, samId]);
  const { id: circle, member } = await room(backend.db, 'friends', [{ id: adaId }, { id: noorId }, { id: samId }]);
  await backend.db.query('update constellations set name = $1 where id = $2', ['Évora <i>/ #1', circle]);

  async function send({ client }: Person, userId: string, row: object, file?: Buffer): Promise<string> {
    const path = file && `${circle}/${userId}/${randomUUID()}`;
    const stored = path && (await client.storage.from('media').upload(path, file));
    if (stored && stored.error) throw stored.error;
    const message = { constellation_id: circle, sender_member_id: member[userId], media_path: path, ...row };
    const { data, error } = await client.from('messages').insert(message).select('id').single();
    if (error) throw error;
    return String(data.id);
  }
  await send(sam, samId, { body: 'See you!' });
  await sam.client.rpc('leave_constellation', { p_constellation: circle });
  await noor.page.goto('/welcome');
  await send(noor, noorId, { kind: 'photo' }, await readFile('assets/images/welcome/curls.webp'));
  await send(noor, noorId, { kind: 'video', media_ms: 1_000 }, await recorded(noor, 'video'));
  await send(noor, noorId, { kind: 'voice', body: '1' }, await recorded(noor, 'audio'));
  await send(noor, noorId, { kind: 'file', file_name: 'Plan <b>.pdf', file_size: 8 }, Buffer.from('%PDF-1.4'));
  const secret = await send(noor, noorId, { body: 'Forget this' });
  await noor.client.rpc('delete_message_for_everyone', { p_message: secret });
  await send(noor, noorId, { body: '<script>document.title = "taken"</script>\n</div><h1>Mine</h1>' });
  return circle;
}

it('takes a circle along as an archive that other tools unpack and any browser shows', async ({ backend, invite }) => {
  const ada = await invite('Ada');
  const circle = await fullCircle(backend, [ada, await invite('Noor'), await invite('Sam')]);
  await ada.open(`/export/${circle}`);
  const { page } = ada;
  await page
    .getByRole('button', { name: /^Export with media: 1 photo, 1 video, 1 voice note and 1 document$/ })
    .click();
  await page.getByText(/^Ready: /).waitFor();
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Share or save to Drive' }).click(),
  ]);
  expect(download.suggestedFilename()).toMatch(/^Velmora chat - Évora i #1 - \d{4}-\d\d-\d\d\.zip$/);

  const folder = await mkdtemp(join(tmpdir(), 'velmora-export-'));
  const archive = join(folder, 'chat.zip');
  await download.saveAs(archive);
  await run('unzip', ['-q', archive, '-d', folder]).catch(() =>
    run('python3', ['-m', 'zipfile', '-e', archive, folder]),
  );
  expect((await readdir(folder)).sort()).toEqual(['chat.html', 'chat.txt', 'chat.zip', 'media']);
  const text = await readFile(join(folder, 'chat.txt'), 'utf8');
  expect(text).toContain('Someone who left: See you!');
  expect(text).toContain('Noor <s>&amp;: This message was deleted');
  expect(text).not.toContain('Forget this');

  const shown = await page.context().newPage();
  await shown.goto(`file://${join(folder, 'chat.html')}`);
  expect(await shown.title()).toBe('Velmora chat: Évora <i>/ #1');
  expect(await shown.locator('h1').allInnerTexts()).toEqual(['Évora <i>/ #1']);
  expect(await shown.locator('.who').allInnerTexts()).toContain('Noor <s>&amp;');
  await shown.locator('img').scrollIntoViewIfNeeded();
  await expect.poll(() => shown.locator('img').evaluate((image: HTMLImageElement) => image.naturalWidth)).not.toBe(0);
  expect(await played(shown)).toEqual([640, 'sound']);
  const ground = async (colorScheme: 'light' | 'dark') => {
    await shown.emulateMedia({ colorScheme });
    return shown.evaluate(() => getComputedStyle(document.body).backgroundColor);
  };
  expect([await ground('light'), await ground('dark')]).toEqual(['rgb(250, 249, 246)', 'rgb(23, 18, 23)']);
  await rm(folder, { recursive: true });

  expect(await keptExports(page)).toBe(1);
  await backend.db.query('delete from auth.sessions');
  await page.goto('/');
  await page.waitForURL('**/welcome');
  await expect.poll(() => keptExports(page)).toBe(0);
});
