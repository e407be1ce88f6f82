/*
 * Checks how the phone's report on its audio devices is read, whether the list comes as JSON text,
 * as an array, broken or not at all. Routes come out in order of preference, not as listed: the
 * first case names the speaker first but yields bluetooth first, and drops the unknown word.
 */
import { expect, it } from 'vitest';
import { type RouteStatus, parseRouteStatus } from './audioRoutes';

it.each<[string, unknown, RouteStatus]>([
  [
    'a list as JSON text',
    { availableAudioDeviceList: '["SPEAKER_PHONE","BLUETOOTH","TELEPATHY"]', selectedAudioDevice: 'BLUETOOTH' },
    { routes: ['bluetooth', 'speaker'], selected: 'bluetooth' },
  ],
  [
    'a plain list, with nothing selected',
    { availableAudioDeviceList: ['EARPIECE', 'WIRED_HEADSET'], selectedAudioDevice: '' },
    { routes: ['wired', 'earpiece'], selected: null },
  ],
  ['broken text', { availableAudioDeviceList: '["EARP' }, { routes: [], selected: null }],
  ['nothing', null, { routes: [], selected: null }],
])('reads %s', (_, status, expected) => {
  expect(parseRouteStatus(status)).toEqual(expected);
});
