/*
 * Feeds ringOf the data of one push per row and compares the tap it answers, null where there is
 * nothing to open.
 */
import { expect, it } from 'vitest';
import { ringOf } from './pushTaps';

const roomId = 'r1';
/**
 * Has 36 characters, some of them capitals, which the id pattern takes. Rows below cut one off or
 * add one, and 35 or 37 characters are refused.
 */
const id = '0F9619FF-8B86-D011-B42D-00C04FC964FF';

// A row holds its name, the push data and the expected tap. Media and sender are read before mode
// and from, and an unfit value there still hides the other: media 'hologram' with mode 'audio'
// gives no mode, and an empty sender gives an empty from, not 'a'. An empty callKey is left out
// altogether.
it.each<[string, Record<string, unknown> | null, object | null]>([
  ['nothing', null, null],
  ['a reaction', { kind: 'reaction', roomId }, null],
  ['a cancelled call', { kind: 'call-cancel', roomId }, null],
  ['a missed call', { kind: 'call-cancel', roomId, channelId: 'c', from: 'a' }, { kind: 'message', roomId, from: 'a' }],
  ['no room', { kind: 'message' }, null],
  ['a room that is no text', { kind: 'message', roomId: 7 }, null],
  ['an invitation', { kind: 'invite', roomId, invitationId: id }, { kind: 'invite', roomId, invitationId: id }],
  ['an invitation with a short id', { kind: 'invite', roomId, invitationId: id.slice(1) }, null],
  ['a join request', { kind: 'join', roomId, requestId: id }, { kind: 'join', roomId, requestId: id }],
  ['a join request with an invitation', { kind: 'join', roomId, invitationId: id }, null],
  [
    'a call',
    { kind: 'call', roomId, callKey: 'k', media: 'video', mode: 'direct', from: 'a', plan: id },
    { kind: 'call', roomId, callKey: 'k', mode: 'video', from: 'a' },
  ],
  [
    'a call whose media is unknown',
    { kind: 'call', roomId, callKey: '', media: 'hologram', mode: 'audio', sender: '', from: 'a' },
    { kind: 'call', roomId, from: '' },
  ],
  [
    'a message about everything',
    {
      kind: 'message',
      roomId,
      mode: 'audio',
      plan: id,
      watch: '1',
      secret: '1',
      person: id,
      game: id,
      scope: 'couple',
    },
    {
      kind: 'message',
      roomId,
      mode: 'audio',
      plan: id,
      watch: true,
      secret: true,
      person: id,
      game: { id, scope: 'couple' },
    },
  ],
  [
    'a message full of odd values',
    {
      kind: 'message',
      roomId,
      plan: [id],
      watch: 'yes',
      secret: 1,
      person: `${id}0`,
      game: id,
      scope: 'world',
      from: {},
    },
    { kind: 'message', roomId },
  ],
])('reads %s', (_, data, tap) => {
  expect(ringOf(data)).toEqual(tap);
});
