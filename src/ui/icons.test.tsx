/*
 * Pins the sizes icons are drawn at. Each test hands one whole module to `drawnSizes`, waits for
 * the record it resolves to, and compares that by export name with strings such as '19 × 19, 1.6'
 * or '12 × 12, solid'. The tests share no state, so their order doesn't matter.
 */
import { expect, it } from 'vitest';
import { drawnSizes } from '@/testing/iconSheet';
import * as room from './classic/icons';
import * as media from './classic/mediaIcons';
import * as dev2 from './dev2/icons';
import * as you from './dev2/settings/icons';
import * as people from './people/glyphs';

// Screens rely on these wherever they give a colour alone.
it('draws the icons of the second design at their own sizes', async () => {
  // `toMatchObject` looks only at the keys listed here. A renamed or removed icon fails, but a new
  // one passes unnoticed until it gets a line of its own. The strings must match to the character,
  // the × and the spaces included. IconDoubleTick is the one that isn't square.
  expect(await drawnSizes(dev2)).toMatchObject({
    IconHome: '19 × 19, 1.6',
    IconCircles: '19 × 19, 1.6',
    IconBubble: '19 × 19, 1.6',
    IconHeart: '19 × 19, 1.6',
    IconPerson: '19 × 19, 1.6',
    IconSun: '21 × 21, 1.7',
    IconClose: '18 × 18, 1.8',
    IconBack: '20 × 20, 1.7',
    IconChevron: '16 × 16, 1.8',
    IconChevronDown: '13 × 13, 2',
    IconStar: '17 × 17, 1.6',
    IconPlus: '17 × 17, 1.6',
    IconVideo: '18 × 18, 1.6',
    IconPhone: '18 × 18, 1.6',
    IconPlay: '12 × 12, solid',
    IconPause: '12 × 12, solid',
    IconFlame: '14 × 14, 1.8',
    IconCheck: '13 × 13, 2.6',
    IconCamera: '19 × 19, 1.6',
    IconMic: '19 × 19, 1.8',
    IconMap: '18 × 18, 1.6',
    IconKey: '17 × 17, 1.6',
    IconEye: '18 × 18, 1.6',
    IconMoon: '18 × 18, 1.6',
    IconBell: '17 × 17, 1.6',
    IconLock: '17 × 17, 1.6',
    IconSend: '17 × 17, 1.6',
    IconGear: '18 × 18, 1.6',
    IconChat: '13 × 13, 1.6',
    IconDoubleTick: '14 × 8.4, 1.6',
    IconSpeaker: '21 × 21, 1.6',
    IconSpeakerOff: '21 × 21, 1.6',
    IconFlip: '21 × 21, 1.6',
    IconMore: '21 × 21, solid',
    IconHangUp: '26 × 26, 1.8',
    IconMicOff: '21 × 21, 1.6',
    IconShareUp: '17 × 17, 1.7',
    IconCopy: '17 × 17, 1.7',
    IconScan: '20 × 20, 1.7',
    IconEnterCode: '20 × 20, 1.7',
    IconJoin: '20 × 20, 1.7',
    IconQr: '20 × 20, 1.7',
    IconWifiOff: '18 × 18, 1.7',
  });
});

it('draws the icons of the people screens at their own sizes', async () => {
  // GCheck alone departs from 1.7, so a change meant for the whole set has to treat it apart.
  expect(await drawnSizes(people)).toMatchObject({
    GMessage: '19 × 19, 1.7',
    GCall: '19 × 19, 1.7',
    GCallSmall: '15 × 15, 1.7',
    GVideo: '19 × 19, 1.7',
    GCheckIn: '19 × 19, 1.7',
    GPin: '16 × 16, 1.7',
    GActivity: '16 × 16, 1.7',
    GBattery: '16 × 16, 1.7',
    GBirthday: '16 × 16, 1.7',
    GShare: '14 × 14, 1.7',
    GArrow: '17 × 17, 1.7',
    GScan: '17 × 17, 1.7',
    GCopy: '15 × 15, 1.7',
    GGames: '18 × 18, 1.7',
    GPlus: '18 × 18, 1.7',
    GPerson: '17 × 17, 1.7',
    GBack: '18 × 18, 1.7',
    GChevron: '16 × 16, 1.7',
    GCheck: '26 × 26, 2.6',
  });
});

it('draws the icons of the couples room at their own sizes', async () => {
  // Here the exception is IconCalendar, with 1.8.
  expect(await drawnSizes(room)).toMatchObject({
    IconRewind: '15 × 15, 1.7',
    IconForward: '15 × 15, 1.7',
    IconSync: '15 × 15, 1.7',
    IconHeartSmall: '15 × 15, 1.7',
    IconLink: '16 × 16, 1.7',
    IconDotsV: '16 × 16, 1.7',
    IconGift: '15 × 15, 1.7',
    IconScreen: '15 × 15, 1.7',
    IconSpark: '15 × 15, 1.7',
    IconTarget: '15 × 15, 1.7',
    IconPin: '13 × 13, 1.7',
    IconCalendar: '13 × 13, 1.8',
    IconSearch: '19 × 19, 1.7',
    IconLeave: '17 × 17, 1.7',
    IconExport: '17 × 17, 1.7',
    IconPalette: '17 × 17, 1.7',
    IconBox: '17 × 17, 1.7',
    IconTimer: '14 × 14, 1.7',
  });
});

it('draws the icons of media at their own sizes', async () => {
  // The keys are the bare export names: `Play` at 22 × 22 is another icon than `IconPlay` of dev2
  // at 12 × 12.
  expect(await drawnSizes(media)).toMatchObject({
    Page: '22 × 22, 1.5',
    Play: '22 × 22, 1.2',
    SaveDown: '20 × 20, 1.5',
    ShareUp: '20 × 20, 1.5',
  });
});

it('draws the icons of the You tab at their own sizes', async () => {
  // The couples room exports an IconPin too, at 13 × 13. Measuring each module by itself keeps the
  // two apart; spread into one record, the later would replace the earlier.
  expect(await drawnSizes(you)).toMatchObject({
    IconBattery: '17 × 17, 1.7',
    IconPin: '17 × 17, 1.7',
    IconDevice: '17 × 17, 1.7',
    IconBin: '17 × 17, 1.7',
  });
});
