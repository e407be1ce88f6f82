import { expect, it } from 'vitest';
import { pushData } from './pushData';

const push = { kind: 'message', roomId: 'r1' };
const packed = JSON.stringify(push);

it.each<[string, unknown, unknown]>([
  ['plain data', { data: push }, push],
  ['packed data', { data: { dataString: packed, body: '{}' } }, push],
  ['a packed body', { data: { body: packed } }, push],
  ['a packed body beside data that is no object', { data: { dataString: '5', body: packed } }, push],
  ['data that can not be unpacked', { data: { dataString: '{', body: packed } }, {}],
  ['a body of words', { data: { ...push, body: 'hello' } }, { ...push, body: 'hello' }],
  ['a tap', { actionIdentifier: 'open', data: push }, {}],
  ['a tap without a name', { actionIdentifier: null, data: push }, {}],
  ['no data', { data: null }, {}],
  ['nothing', null, {}],
  ['a text', packed, {}],
])('reads %s', (_, payload, data) => {
  expect(pushData(payload)).toEqual(data);
});
