/*
 * Checks the plain functions behind a call with pictures: how seats fall into rows, when the
 * layout becomes video, and which camera changes are told. They take values and return values, so
 * nothing is rendered and the seats and peers are bare objects.
 */
import { expect, it } from 'vitest';
import { cameraNotices, noticeMs, offersCamera } from './cameraNotices';
import { type PeerCamera, type VideoSeat, arrange, callLayout } from './seats';

/**
 * Holds just the two fields that `arrange` and these checks read; the cast hides that the others
 * are undefined.
 */
const seat = (key: string, videoOn = true) => ({ key, videoOn }) as VideoSeat;

it.each([
  [0, ''],
  [1, '1'],
  [2, '1 / 2'],
  [3, '1 / 2 3'],
  [4, '1 2 / 3 4'],
  [5, '1 / 2 3 / 4 5'],
  [6, '1 2 / 3 4 / 5 6'],
  [7, '1 / 2 3 / 4 5 / 6 7'],
  [8, '1 2 / 3 4 / 5 6 / 7 8'],
])('gives %s people with a picture the rows %s', (count, rows) => {
  const seats = Array.from({ length: count }, (_, i) => seat(String(i + 1)));
  // Seats without a picture stand at both ends, to show that they neither count towards odd or
  // even nor lose their order. With a count of 3, five seats go in: 1 is alone, 2 and 3 share a
  // row, and dark and quiet are left over.
  const arranged = arrange([seat('dark', false), ...seats, seat('quiet', false)]);
  expect(arranged.rows.map((row) => row.map(({ key }) => key).join(' ')).join(' / ')).toBe(rows);
  expect(arranged.rest.map(({ key }) => key)).toEqual(['dark', 'quiet']);
});

/**
 * The spaces around the name are there on purpose: the notice further down must say "Noor" without
 * them.
 */
const noor: PeerCamera = { device: 'n', name: ' Noor ', cameraOn: false, picture: true, connected: true };

it('shows a call with pictures only when somebody who sends one says so', () => {
  expect(callLayout(false, [noor])).toBe('audio');
  // A camera said to be on is not enough without a picture in the stream.
  expect(callLayout(false, [noor, { ...noor, cameraOn: true, picture: false }])).toBe('audio');
  expect(callLayout(false, [noor, { ...noor, cameraOn: true }])).toBe('video');
  expect(callLayout(true, [])).toBe('video');
});

it('tells of cameras that change during the call, not of those it begins with', () => {
  const on = { ...noor, cameraOn: true };
  const [notice, ...others] = cameraNotices([noor], [on]);
  expect(others).toEqual([]);
  expect(notice).toEqual({ device: 'n', name: 'Noor', on: true, text: 'Noor turned their camera on' });
  // A notice that a camera went on stays twice as long as one that it went off, 8000 ms against
  // 4000.
  expect(notice && noticeMs(notice)).toBe(8000);
  expect([offersCamera(notice, false), offersCamera(notice, true), offersCamera(null, false)]).toEqual([
    true,
    false,
    false,
  ]);
  const off = cameraNotices([{ ...on, name: ' ' }], [{ ...noor, name: ' ' }])[0];
  expect(off?.text).toBe('Someone turned their camera off');
  expect(off && [noticeMs(off), offersCamera(off, false)]).toEqual([4000, false]);
  const shares = { ...on, sharing: true };
  const told = [cameraNotices([noor], [shares]), cameraNotices([shares], [noor])].flat();
  expect(told.map(({ text }) => text)).toEqual(['Noor is sharing their screen', 'Noor stopped sharing their screen']);
  expect(told.some((one) => offersCamera(one, false))).toBe(false);
  // A device that was not there before, or was not yet connected, is only now beginning, so its
  // camera is no change.
  expect(cameraNotices([], [on])).toEqual([]);
  expect(cameraNotices([{ ...noor, connected: false }], [on])).toEqual([]);
});
