/*
 * Builds one small chat with awkward names, times and files, then compares the exported text and
 * page with their exact wording. The shared messages pass through toMessage and toLines and then
 * through chatText or chatHtml, so a change of wording in those steps shows up here. Ids and
 * minutes come from one counter that grows with each message made, which ties the expected file
 * names to the order in which messages are created. The tables at the end cover missing lengths,
 * odd file endings and archive titles.
 */
import { expect, it } from 'vitest';
import { type Message, toMessage } from '@/backend/models/message';
import type { RoomPerson } from '@/rooms/room';
import { chatHtml, chatText } from './exportFiles';
import { mediaSummary, mediaToFetch, toLines, zipName } from './exportLines';

/**
 * Both ids are derived from the name, so a message can point to its sender by name alone.
 */
const person = (name: string, isSelf = false): RoomPerson => ({
  memberId: `member ${name}`,
  userId: `user ${name}`,
  name,
  tone: 'sage',
  role: 'member',
  isSelf,
});
/**
 * Ines is the one who exports, and Noor's name carries signs that HTML has to escape. Sam isn't
 * listed, so Sam's message has to come out as from someone who left.
 */
const people = [person('Ines', true), person('Noor <b>&')];

let written = 0;
/** One message a minute, where the phone is. */
function message(who: string | null, kind: string, body: string | null, fields: object = {}, day = 7): Message {
  // The number gives both the minute and the start of the id: the third message is sent at 09:03,
  // and its id "3a-b-c-d-e-f-0-1-2" becomes "3abcdef0" in the file name. The date is built from
  // local time and read back as local time, so the expected hours don't depend on the time zone.
  const n = ++written;
  return toMessage({
    id: `${n}a-b-c-d-e-f-0-1-2`,
    kind,
    body,
    sender_member_id: who && `member ${who}`,
    created_at: new Date(2025, 2, day, 9, n).toISOString(),
    ...fields,
  });
}

const file = (ending: string) => ({ media_path: `room/user/file.${ending}` });
/**
 * "12.6" seconds round to 0:13, 75,400 ms to 1:15, and "mov" ends up as mp4. The document takes
 * its ending from its name, so "bin" gives way to pdf. The deleted photo still has its path here,
 * which the export has to drop. Another entry would shift the numbers of what is made after it,
 * including the 10 in the next test.
 */
const messages = [
  message('Ines', 'text', 'Who\'s "in"?\r\n<img src=x onerror=alert(1)>\n& so on'),
  message('Noor <b>&', 'photo', null, file('jpeg?token=1')),
  message('Noor <b>&', 'voice', '12.6', file('m4a')),
  message('Ines', 'video', null, { ...file('mov'), media_ms: 75_400 }),
  message('Ines', 'file', null, { ...file('bin'), file_name: '../"Plan" <1>.PDF' }),
  message('Sam', 'text', 'Bye', { sender_member_id: null, sender_user_id: 'user Sam' }),
  message('Ines', 'photo', null, { ...file('jpg'), deleted_at: '2025-03-07T12:00:00Z' }),
  message(null, 'system', 'Sam left', {}, 8),
  message('Noor <b>&', 'text', 'Some day', { created_at: 'some day' }),
];
const meta = {
  title: 'Sunday <i>',
  kind: 'friends',
  exportedAt: new Date(2025, 2, 9, 18, 30),
  withMedia: true,
} as const;
const joined = (lines: Iterable<string>) => [...lines].join('\n');
const FROM_THEM = 'Noor &lt;b&gt;&amp;';

it('tells a whole chat in both files', () => {
  // The messages go in backwards, so the expected order has to come from the sorting in toLines.
  const lines = toLines(messages.toReversed(), people, true);
  const [photo] = lines.filter(({ media }) => media?.kind === 'photo');
  // Plays a refused download by changing the line itself: the file becomes null and a reason takes
  // its place, which both writers read further down. The deleted photo can't be picked by mistake,
  // as its line has no media.
  if (photo?.media) photo.media = { ...photo.media, file: null, missing: 'refused' };
  // The refused photo still counts, because the summary goes by kind and not by file. The deleted
  // one doesn't.
  expect(mediaSummary(lines)).toBe('1 photo, 1 video, 1 voice note and 1 document');

  expect(joined(chatText(meta, lines, true))).toBe(`Velmora chat: Sunday <i>
Exported 09/03/2025, 18:30. 9 messages, with media in the media folder.
This copy holds what you could see in this chat: nothing from anyone you blocked or who blocked you, and no words of a deleted message.
Only the newest 20,000 messages are in this copy.
Velmora keeps chats on its servers, encrypted, readable only by the people in the chat. They are not end-to-end encrypted.

[07/03/2025, 09:01] You: Who's "in"?
    <img src=x onerror=alert(1)>
    & so on
[07/03/2025, 09:02] Noor <b>&: Photo (not included: no longer available to you)
[07/03/2025, 09:03] Noor <b>&: Voice note, 0:13 (media/2025-03-07_0903_3abcdef0.m4a)
[07/03/2025, 09:04] You: Video, 1:15 (media/2025-03-07_0904_4abcdef0.mp4)
[07/03/2025, 09:05] You: Document: ../"Plan" <1>.PDF (media/2025-03-07_0905_5abcdef0.pdf)
[07/03/2025, 09:06] Someone who left: Bye
[07/03/2025, 09:07] You: This message was deleted
[08/03/2025, 09:08] Sam left
[undated] Noor <b>&: Some day`);

  // The style sheet runs over several lines, hence the s flag. Emptying it keeps the colours out
  // of the comparison.
  const page = joined(chatHtml(meta, lines, true)).replace(/<style>.*<\/style>/s, '<style></style>');
  // The page keeps the carriage return of the first message, while the text file drops it. It is
  // spelled \r here because a template literal turns a real CRLF into a plain line feed.
  expect(page).toBe(`<!doctype html>
<html lang="en"><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1">
<title>Velmora chat: Sunday &lt;i&gt;</title>
<style></style></head><body><main>
<h1>Sunday &lt;i&gt;</h1>
<p class="note">Exported 09/03/2025, 18:30. 9 messages, with media in the media folder.</p>
<p class="note">This copy holds what you could see in this chat: nothing from anyone you blocked or who blocked you, and no words of a deleted message.</p>
<p class="note">Only the newest 20,000 messages are in this copy.</p>
<p class="note">Velmora keeps chats on its servers, encrypted, readable only by the people in the chat. They are not end-to-end encrypted.</p>
<div class="day">Friday 7 March 2025</div>
<div class="m mine"><div class="who">You</div><div class="body">Who&#39;s &quot;in&quot;?\r
&lt;img src=x onerror=alert(1)&gt;
&amp; so on</div><div class="t">09:01</div></div>
<div class="m"><div class="who">${FROM_THEM}</div><div class="body">Photo</div><div class="gone">not included: no longer available to you</div><div class="t">09:02</div></div>
<div class="m"><div class="who">${FROM_THEM}</div><div class="body">Voice note, 0:13</div><audio controls preload="none" src="media/2025-03-07_0903_3abcdef0.m4a"></audio><a href="media/2025-03-07_0903_3abcdef0.m4a">media/2025-03-07_0903_3abcdef0.m4a</a><div class="t">09:03</div></div>
<div class="m mine"><div class="who">You</div><div class="body">Video, 1:15</div><video controls preload="none" src="media/2025-03-07_0904_4abcdef0.mp4"></video><a href="media/2025-03-07_0904_4abcdef0.mp4">media/2025-03-07_0904_4abcdef0.mp4</a><div class="t">09:04</div></div>
<div class="m mine"><div class="who">You</div><div class="body">Document: ../&quot;Plan&quot; &lt;1&gt;.PDF</div><a href="media/2025-03-07_0905_5abcdef0.pdf">media/2025-03-07_0905_5abcdef0.pdf</a><div class="t">09:05</div></div>
<div class="m"><div class="who">Someone who left</div><div class="body">Bye</div><div class="t">09:06</div></div>
<div class="m mine"><div class="who">You</div><div class="body gone">This message was deleted</div><div class="t">09:07</div></div>
<div class="day">Saturday 8 March 2025</div>
<div class="m app">Sam left · 09:08</div>
<div class="day">Undated</div>
<div class="m"><div class="who">${FROM_THEM}</div><div class="body">Some day</div><div class="t"></div></div>
</main></body></html>`);
});

it('links a photo that is there, and names only the other one in a chat of two', () => {
  // These are the tenth and eleventh messages, since the test before makes none of its own, so the
  // photo's name holds 0910 and 10abcdef.
  const [first, second] = [message('Noor <b>&', 'photo', null, file('jpeg?token=1')), message('Ines', 'text', 'Oh!')];
  const page = joined(chatHtml({ ...meta, kind: 'direct' }, toLines([first, second], people, true)));
  const name = 'media/2025-03-07_0910_10abcdef.jpg';
  const alt = `Photo from ${FROM_THEM}`;
  expect(page).toContain(`<a href="${name}"><img src="${name}" alt="${alt}" loading="lazy"></a>`);
  // The body follows the bubble's opening tag directly, which shows that no name stands over the
  // reader's own message.
  expect(page).toContain('<div class="m mine"><div class="body">Oh!</div>');
});

it('says of every file that it was exported without media', () => {
  const lines = toLines(messages, people, false);
  expect(mediaToFetch(lines)).toEqual([]);
  const text = joined(chatText({ ...meta, withMedia: false }, lines));
  // Four and not five: the photo, the voice note, the video and the document. The deleted photo
  // has no media left to explain.
  expect(text.match(/\(not included: exported without media\)/g)).toHaveLength(4);
});

// An empty body reads as 0 and "long" as NaN, and neither is told as a length. "tar-gz" has a
// hyphen, which the rule for endings doesn't accept, and "notes" has no dot, so both become bin.
it.each([
  ['voice', { body: '' }, 'Voice note', 'm4a'],
  ['voice', { body: 'long' }, 'Voice note', 'm4a'],
  ['video', {}, 'Video', 'mp4'],
  ['file', {}, 'Document', 'bin'],
  ['file', { file_name: 'archive.tar-gz' }, 'Document: archive.tar-gz', 'bin'],
  ['file', { file_name: 'notes' }, 'Document: notes', 'bin'],
])('tells a %s with %j as "%s"', (kind, fields, words, ending) => {
  // The fields are spread last, so a body among them replaces the null given as the argument.
  const told = toLines([message('Ines', kind, null, { media_path: 'room/user', ...fields })], people, true);
  expect(told).toEqual([expect.objectContaining({ text: words })]);
  expect(told[0]?.media?.file?.split('.').pop()).toBe(ending);
});

// The plant takes two UTF-16 units, so the last title has 61 and a cut at 60 would split it; the
// whole sign goes and 59 letters stay. "///" loses everything and falls back to "Chat".
it.each([
  ['Sunday lunch', 'Sunday lunch'],
  ['  What:\n now?/..  ', 'What now..'],
  ['///', 'Chat'],
  [`${'x'.repeat(59)}🌿`, 'x'.repeat(59)],
])('calls the archive of %j by it', (title, name) => {
  expect(zipName(title, new Date(2025, 2, 7))).toBe(`Velmora chat - ${name} - 2025-03-07.zip`);
});
