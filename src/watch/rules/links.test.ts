/*
 * Tables of inputs and expected results pin down how pasted text is sorted, how the server's
 * answers become something to play or a message, and how items get their names. The functions are
 * called directly with plain values, and the tables compare whole results with toEqual, so a stray
 * or missing value in a result fails its row. The sample ids and addresses at the top are shared
 * by the rows, which spread them and override single fields.
 */
import { expect, it } from 'vitest';
import { clockOfSeconds, itemTitle } from './items';
import { classifyLink, driveDownload, drivePreview, isDrivePreview, type LinkClass } from './links';
import { asDetails, asScanned } from './scanned';

const id = 'abc-DEF_123';
/**
 * Ten characters is the shortest id that DRIVE_ID takes. The row with id=short has five, so it
 * stays an ordinary link.
 */
const file = 'f'.repeat(10);

// An address without a scheme doesn't parse, while ftp and javascript parse and fail the protocol
// check; both end as not-a-link. The http YouTube row passes because the video id is looked for
// before the protocol, and the x after the id falls away because the pattern takes eleven
// characters.
it.each<[string, LinkClass]>([
  ['  ', { kind: 'bad', why: 'empty' }],
  ['hello', { kind: 'bad', why: 'not-a-link' }],
  ['films.example/a.mp4', { kind: 'bad', why: 'not-a-link' }],
  ['ftp://films.example/a.mp4', { kind: 'bad', why: 'not-a-link' }],
  ['javascript:alert(1)', { kind: 'bad', why: 'not-a-link' }],
  ['http://films.example/a.mp4', { kind: 'bad', why: 'not-https' }],
  [` ${id} `, { kind: 'youtube', videoId: id }],
  [`http://www.youtube.com/watch?v=${id}x&t=4`, { kind: 'youtube', videoId: id }],
  [`https://youtu.be/${id}?si=1`, { kind: 'youtube', videoId: id }],
  [`https://m.youtube.com/shorts/${id}`, { kind: 'youtube', videoId: id }],
  ['https://films.example/a b.mp4#t=10', { kind: 'link', url: 'https://films.example/a%20b.mp4' }],
  [`https://drive.google.com/file/d/${file}/view#x`, { kind: 'link', url: driveDownload(file), drive: file }],
  [`https://docs.google.com/uc?id=${file}`, { kind: 'link', url: driveDownload(file), drive: file }],
  ['https://drive.google.com/open?id=short', { kind: 'link', url: 'https://drive.google.com/open?id=short' }],
])('reads the pasted text %j', (text, link) => {
  expect(classifyLink(text)).toEqual(link);
});

it('knows a preview of a Drive file', () => {
  expect(isDrivePreview(drivePreview(file))).toBe(true);
  expect(isDrivePreview(driveDownload(file))).toBe(false);
  expect(isDrivePreview('hello')).toBe(false);
});

const url = 'https://films.example/a';
/**
 * Holds no thumbnail and no sourceName, so the row with an http picture and a blank source proves
 * that both are left out.
 */
const play = { url, stream: 'file', media: 'unknown', title: null };
const CANT = "We can't check links right now. Try again soon.";

it.each<[string, unknown, object]>([
  ['no answer', null, { ok: false, message: CANT }],
  ['a refusal', { ok: false, message: 'No.' }, { ok: false, message: 'No.' }],
  ['a refusal that is too long', { message: 'n'.repeat(201) }, { ok: false, message: CANT }],
  ['a page', { page: true, title: ' Films ' }, { ok: false, message: CANT, page: { title: 'Films' } }],
  ['a film', { ok: true, url, stream: 'file', thumbnail: 'http://x', source: ' ' }, { ok: true, play }],
  [
    'a film with a picture',
    { ok: true, url, stream: 'file', media: 'audio', thumbnail: url, source: 's'.repeat(70) },
    { ok: true, play: { ...play, media: 'audio', thumbnail: url, sourceName: 's'.repeat(60) } },
  ],
  ['a film on an open road', { ok: true, url: 'http://films.example/a', stream: 'file' }, { ok: false, message: CANT }],
  [
    'a stream',
    { ok: true, url: `${url}.M3U8?x`, stream: 'hls' },
    { ok: true, play: { ...play, url: `${url}.M3U8?x`, stream: 'hls' } },
  ],
  [
    'a stream of another kind',
    { ok: true, url: `${url}.m3u8`, stream: 'dash' },
    { ok: false, message: "This stream can't play on this phone yet." },
  ],
])('reads what the server says of an address: %s', (_, answer, read) => {
  expect(asScanned(answer)).toEqual(read);
});

it('reads what the server says of a video', () => {
  const said = { title: ' A film ', thumbnail: ' javascript:alert(1)', source: 'Films' };
  expect(asDetails({ ...said, ok: true })).toEqual({ title: 'A film', thumbnail: null, sourceName: 'Films' });
  // The first of these has good fields but no ok, and has to come to nothing just like null.
  for (const odd of [said, null, 5, []]) {
    expect(asDetails(odd)).toEqual({ title: null, thumbnail: null, sourceName: null });
  }
});

it('names an item by what it has', () => {
  const titled = (source: 'file' | 'page', address: string) =>
    itemTitle({ source, videoId: null, url: address, title: null });
  expect(titled('file', 'https://films.example/x/My%20Film.mp4')).toBe('My Film.mp4');
  // The path is a lone slash, so nothing follows it and the whole hostname stands in, www
  // included.
  expect(titled('file', 'https://www.films.example/')).toBe('www.films.example');
  // The last escape is cut short, so decodeURIComponent throws and the general name is used.
  expect(titled('file', 'https://films.example/%E0%A4%A')).toBe('A video');
  expect(titled('page', 'https://www.films.example/x')).toBe('films.example');
  expect(itemTitle({ source: 'youtube', videoId: id, url: null, title: '' })).toBe('A YouTube video');
  // 59.9 is rounded down to 59, 3,725 is 1 hour, 2 minutes and 5 seconds, and -5 is raised to 0.
  expect([0, 59.9, 61, 3_725, -5].map(clockOfSeconds)).toEqual(['0:00', '0:59', '1:01', '1:02:05', '0:00']);
});
