import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { rememberMode } from '@/rooms/watchModes';
import type { Peer } from '@/platform/sound/webrtc.types';
import type { RelayCommand } from '../rules/relayMessages';
import type { WatchItem } from '../watch';
import { fakeEvening, type Phone } from './evening.fake';

const page: WatchItem = { source: 'page', videoId: null, url: 'https://films.example/up', title: 'Up' };
const ids = ['a', 'b', 'c', 'd', 'e', 'f'].map((letter) => `${letter.repeat(8)}-0000-4000-8000-000000000000`);

let count = 0;
let phones: Phone[] = [];

beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  setOwner(`sender ${++count}`);
});
afterEach(() => {
  for (const phone of phones) phone.leave();
  phones = [];
  vi.useRealTimers();
});

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

async function evening(people: number, circle: string | null = null) {
  const world = fakeEvening({ random: () => 0.5, circle });
  const come = async (id: string) => {
    const phone = world.phone(id);
    phones.push(phone);
    showsPictures(phone);
    await pass(500);
    return phone;
  };
  for (const id of ids.slice(0, people)) await come(id);
  const [host, guest] = phones as [Phone, Phone];
  host.room.pick(page, true);
  await pass(1_000);
  host.room.toggle();
  await pass(3_000);
  return { world, host, guest, come };
}

/** The page that shows another phone's picture. */
function showsPictures({ room, media }: Phone) {
  let peer: Peer | null = null;
  room.takeViewer({
    async command(command) {
      if (command.op === 'stop') return peer?.close();
      const { sid, fid, sdp } = command;
      if (fid !== 'screen') {
        room.onViewer({ sid, op: 'answer', fid, sdp: 'v=0' });
        return room.onViewer({ sid, op: 'state', st: 'connected' });
      }
      const made = media.webrtc.createPeer({ iceServers: [] });
      peer = made;
      made.addEventListener('connectionstatechange', () =>
        room.onViewer({ sid, op: 'state', st: made.connectionState }),
      );
      await made.setRemoteDescription({ type: 'offer', sdp });
      await made.setLocalDescription(await made.createAnswer());
      await pass0();
      room.onViewer({ sid, op: 'answer', fid, sdp: made.localDescription?.sdp ?? '' });
    },
  });
}
const pass0 = () => new Promise((resolve) => setTimeout(resolve, 10));

/** Puts a page on the stage that can send its picture, from one frame. */
function pageOf({ room, player }: Phone, does: 'offer' | 'nothing' | 'drm' = 'offer') {
  const told: RelayCommand[] = [];
  const handle = player()?.handle;
  if (!handle) throw new Error('no player');
  room.playerEvents.onVideo(true);
  room.takePlayer({
    ...handle,
    relay(command) {
      told.push(command);
      const leg = { sid: command.sid, fid: 'f1', ...(command.vid && { vid: command.vid }) };
      const says = (message: object) =>
        setTimeout(() => room.playerEvents.onRelay({ ...leg, ...message } as never), 50);
      if (command.op === 'start' && does === 'offer') says({ op: 'offer', sdp: 'v=0' });
      if (command.op === 'start' && does === 'drm') says({ op: 'fail', why: 'drm' });
      if (command.op === 'answer') says({ op: 'state', st: 'connected' });
    },
  });
  return told;
}

const note = ({ room }: Phone) => room.relayNote.get()?.text;
const role = ({ room }: Phone) => room.relay.get().role;

it('shows the host’s film to the other, who can pause it from there', async () => {
  const { host, guest } = await evening(2);
  const told = pageOf(host);
  host.room.sendMyPlayer();
  await pass(1_000);
  expect([host.room.relay.get(), guest.room.relay.get()]).toMatchObject([{ phase: 'live' }, { phase: 'live' }]);
  await pass(5_000);
  expect(Math.abs(guest.room.position.get() - host.room.position.get())).toBeLessThan(3);
  guest.room.toggle();
  await pass(1_000);
  expect(host.player()?.plays()).toBe(false);
  guest.room.endRelay(true);
  await pass(500);
  expect([role(host), role(guest), told.at(-1)?.op]).toEqual(['off', 'off', 'stop']);
  expect(note(host)).toMatch(/stopped watching your player\.$/);
});

it.each([
  ['nothing', 9_000, 'Press play on the video in the page first, then send it.'],
  ['drm', 2_000, 'This site locks its video (DRM).'],
] as const)('says why a page sends no picture: %s', async (does, ms, line) => {
  const { host } = await evening(2);
  pageOf(host, does);
  host.room.sendMyPlayer();
  await pass(ms);
  expect([role(host), note(host)]).toEqual(['off', expect.stringContaining(line)]);
});

it('tells both sides when the picture stays black', async () => {
  const { host, guest } = await evening(2);
  pageOf(host);
  host.room.sendMyPlayer();
  await pass(1_000);
  const { sid } = guest.room.relay.get() as { sid: string };
  guest.room.onViewer({ sid, op: 'black' });
  await pass(500);
  expect([note(host), note(guest)]).toEqual([
    expect.stringContaining('sees only black'),
    expect.stringContaining('DRM'),
  ]);
});

it('sends to four of a circle, to those who watch it too, and for as long as they belong to it', async () => {
  const { world, host, come } = await evening(6, 'Evening');
  const [, first, second] = phones;
  const alone = first?.room.chooseWith(false);
  await pass(1_000);
  await alone;
  first?.room.resume(false);
  await pass(1_000);
  const told = pageOf(host);
  host.room.sendMyPlayer();
  await pass(1_500);
  expect(phones.map(role)).toEqual(['host', 'off', 'viewer', 'viewer', 'viewer', 'viewer']);
  expect(told.filter(({ op }) => op === 'start').map(({ vid }) => vid)).toEqual(ids.slice(2));
  world.leaveRoom(ids[5] ?? '');
  await pass(500);
  expect(host.room.viewers.get().names).toEqual(ids.slice(2, 5));
  expect(told.at(-1)).toMatchObject({ op: 'stop', vid: ids[5] });
  second?.leave();
  await pass(500);
  expect(host.room.viewers.get().names).toEqual(ids.slice(3, 5));
  phones.splice(2, 1);
  const late = await come('99999999-0000-4000-8000-000000000000');
  await pass(1_000);
  expect(role(late)).toBe('viewer');
  for (const phone of phones.slice(2)) phone.room.endRelay(true);
  await pass(500);
  expect([role(host), note(host)]).toEqual(['off', 'Nobody is watching your player now.']);
});

it('lets one of two go on who send at once', async () => {
  const { host, guest } = await evening(2);
  guest.room.openPage();
  for (const phone of [host, guest]) pageOf(phone);
  host.room.sendMyPlayer();
  guest.room.sendMyPlayer();
  await pass(2_000);
  expect([role(host), role(guest)].sort()).toEqual(['host', 'viewer']);
});

it('shares a screen, and lets the viewer control the player there while it is in front', async () => {
  const { host, guest } = await evening(2);
  void host.room.shareScreen();
  await pass(5_000);
  expect([host.room.relay.get(), guest.room.relay.get()]).toMatchObject([
    { phase: 'live' },
    { phase: 'live', fid: 'screen' },
  ]);
  expect([host.room.sharing.get(), guest.room.screen.get().state]).toEqual([{ hasSound: true, muted: false }, 'ready']);
  guest.room.screenPress('toggle');
  await pass(1_000);
  expect(host.player()?.plays()).toBe(false);
  host.lookAway(true);
  await pass(1_000);
  expect(guest.room.screen.get().state).toBe('away');
  void host.room.shareScreen();
  await pass(500);
  expect([role(host), role(guest), host.media.open.size]).toEqual(['off', 'off', expect.any(Number)]);
  expect([...host.media.open].filter((each) => each instanceof EventTarget)).toEqual([]); // no track goes on
});

it('shows the screen of a circle also to somebody who comes and watches alone', async () => {
  const { host, come } = await evening(2, 'Evening');
  void host.room.shareScreen();
  await pass(3_000);
  const [, , late = ''] = ids;
  rememberMode(`room on the phone of ${late}`, 'alone');
  const guest = await come(late);
  await pass(5_000);
  expect([guest.room.mode.get(), guest.room.relay.get()]).toMatchObject(['alone', { role: 'viewer', fid: 'screen' }]);
});

it('says that nobody else is there only until somebody comes', async () => {
  const { host, come } = await evening(1, 'Evening');
  void host.room.shareScreen();
  await pass(500);
  expect(note(host)).toBe('Nobody else is in Watch right now.');
  await come(ids[1] ?? '');
  await pass(1_000);
  expect(note(host)).toBeUndefined();
});

it('says that the screen wasn’t shared when the user declines', async () => {
  const { host } = await evening(2);
  vi.spyOn(host.media.webrtc, 'openScreen').mockResolvedValue({ status: 'denied' });
  void host.room.shareScreen();
  await pass(500);
  expect([role(host), host.room.sharing.get(), note(host)]).toEqual([
    'off',
    null,
    expect.stringMatching(/^Your screen wasn't shared/),
  ]);
});

it('keeps no microphone that opens after the sharing has ended', async () => {
  const { host } = await evening(2);
  void host.room.shareScreen();
  await pass(5);
  const during = host.media.open.size;
  void host.room.shareScreen();
  await pass(500);
  expect([during > 0, host.media.open.size]).toEqual([true, 0]);
});
