/*
 * Checks what `toCrash` lets through: text without secrets, and a place, platform and version only
 * in the forms it knows.
 */
import { expect, it } from 'vitest';
import { toCrash } from './crashRecord';

const device = { platform: 'android', version: '1.2.3' };

it('holds none of the secrets that an error was full of', () => {
  const token = 'eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiJhZGEifQ.c2VjcmV0';
  const address = `https://velmora.example/storage/v1/object/sign/media/a.jpg?token=${token}`;
  const error = new Error(`GET ${address} with Bearer opaque-secret for ada@velmora.example at 52.52001, ${token}`);
  error.stack = `Error: ${error.message}\n    at send (${address}:1:2)\n    at token=opaque-secret`;
  const record = toCrash(error, 'media.sign', true, device);
  // The whole record is searched as text, so a secret left in the stack counts as much as one in
  // the message.
  expect(JSON.stringify(record)).not.toMatch(/eyJ|velmora\.example|opaque|ada@|52\.5/);
  expect(record).toMatchObject({ where: 'media.sign', fatal: true, platform: 'android', app_version: '1.2.3' });
  expect(record?.stack).toContain('at send ([link])');
});

it.each([
  ['a text', 'gone', { message: 'gone' }],
  ['a refusal of the backend', { message: 'denied', code: '42501' }, { message: 'denied' }],
  ['what is cut in a gap', `${'x'.repeat(299)} y`, { message: 'x'.repeat(299) }],
  ['white space', new Error(' \n'), null],
  ['nothing', null, null],
])('reads %s', (_, error, record) => {
  // None of these facts fits: the place has spaces, "web" is no phone, and the version has a
  // suffix. The place is left out, the others become null. In the row with the gap, the cut after
  // 300 characters ends on the space, and trimming leaves 299.
  const made = toCrash(error, 'a place with spaces', false, { platform: 'web', version: '1.2.3-beta' });
  expect(made).toEqual(record && { ...record, fatal: false, platform: null, app_version: null });
});
