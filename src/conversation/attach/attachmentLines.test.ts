/*
 * Checks how messages and outbox items become the lines of videos and documents, and which stored
 * files those lines need addresses for. Rows in the backend's shape go through `toMessage` first,
 * so a change in that step shows up here too. The fixtures are shared by the tests, and a case
 * that needs a difference spreads one into a new object.
 */
import { expect, it } from 'vitest';
import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import { toMessage } from '@/backend/models/message';
import { attachmentMsg, pathsToSign, pendingAttachmentMsg } from './attachmentLines';

const noor = { name: 'noor', tone: 'sage', isSelf: false } as const;
const video = { id: '1', kind: 'video', media_path: 'a.mp4', media_ms: 65_000, media_thumb_path: 'a.jpg' };
/**
 * The folder part of the name has to go, which leaves Plan.pdf. The size counts in steps of 1024:
 * 2_500_000 / 1024 / 1024 is about 2.38, shown as 2.4 MB, where steps of 1000 would give 2.5.
 */
const file = { id: '2', kind: 'file', media_path: 'b', file_name: '../Plan.pdf', file_size: 2_500_000 };
/**
 * A path that maps to null and a path that isn't in the map end alike, as a line with `thumb:
 * null`.
 */
const signed = new Map([
  ['a.jpg', 'https://a'],
  ['b.jpg', null],
]);

it.each([
  ['a video', video, noor, { thumb: 'https://a', length: '1:05', from: { who: 'N', tone: 'sage', name: 'noor' } }],
  ['one’s own', video, { ...noor, isSelf: true }, { from: undefined }],
  ['one of somebody who has left', video, undefined, { from: { who: '?', tone: 'neutral' } }],
  ['one whose still frame is refused', { ...video, media_thumb_path: 'b.jpg' }, noor, { thumb: null }],
  ['one without anything', { id: '1', kind: 'video', media_path: 'a' }, noor, { thumb: null, length: '' }],
  ['a document', file, noor, { name: 'Plan.pdf', size: '2.4 MB', tag: 'PDF', label: 'Document, Plan.pdf, 2.4 MB' }],
  [
    'one without a size',
    { ...file, file_name: `${'a'.repeat(40)}.xlsx`, file_size: 0 },
    noor,
    { name: `${'a'.repeat(26)}….xlsx`, size: '', tag: 'XLSX', label: `Document, ${'a'.repeat(40)}.xlsx` },
  ],
  ['one without a name', { id: '2', kind: 'file', media_path: 'b' }, noor, { name: 'File', label: 'Document, File' }],
])('shows %s', (_, row, sender, line) => {
  // Matched as a subset, so a case lists just the fields it is about.
  expect(attachmentMsg(toMessage(row), sender, '14:30', signed)).toMatchObject({ id: row.id, meta: '14:30', ...line });
});

it('leaves other messages, and those without a file, to others', () => {
  // The second row is a video, yet gives null: the missing path is looked at before the kind.
  const rows = [
    { ...video, kind: 'photo' },
    { ...video, media_path: null },
    { ...file, kind: 'hologram' },
  ];
  expect(rows.map((row) => attachmentMsg(toMessage(row), noor, '', signed))).toEqual([null, null, null]);
});

it('tells of what is on its way how far it is', () => {
  // Has no `prepared`, `thumbUri` or `progress`; an absent `prepared` counts as still preparing.
  const item: ChatOutboxItem = { localId: '1', kind: 'video', body: '', at: '', state: 'sending', uri: 'file:a' };
  expect(pendingAttachmentMsg(item, '14:30')).toMatchObject({
    id: '1',
    thumb: null,
    pending: 'sending',
    preparing: true,
  });
  const prepared = { ...item, prepared: true, thumbUri: 'file:b', progress: 0.37 };
  expect(pendingAttachmentMsg(prepared, '')).toMatchObject({ thumb: 'file:b', preparing: false, progress: 0.37 });
  expect(pendingAttachmentMsg({ ...item, kind: 'photo' }, '')).toBeNull();
});

it('asks for what the lines show, which of a video or a photo is its small picture', () => {
  const rows = [
    video,
    { kind: 'photo', media_path: 'c' },
    { kind: 'photo', media_path: 'e', media_thumb_path: 'e.thumb.jpg' },
    file,
    { kind: 'voice', media_path: 'd' },
    { kind: 'sticker' },
  ];
  // Six rows give four paths. The document's line shows no picture and the sticker has no path, so
  // both drop out, and the rest keep their order.
  expect(pathsToSign(rows.map(toMessage))).toEqual(['a.jpg', 'c', 'e.thumb.jpg', 'd']);
});
