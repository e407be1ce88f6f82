/*
 * Holds the import points of the dev2 and people kits to what their modules export. The globs load
 * the modules, the first test compares their merged exports with the import point and with
 * `inner`, and the other two check single names of dev2.
 */
import { expect, it } from 'vitest';
import { Kicker } from '@/design/type/headings';
import * as dev2Scales from '@/design/tokens/dev2Scales';
import * as dev2 from './dev2';
import * as people from './people';

type Names = Record<string, unknown>;

/**
 * Without `eager` each value would be a function that imports its module, and `own` below would
 * come out empty.
 */
const files: Record<'dev2' | 'people', Record<string, Names>> = {
  dev2: import.meta.glob(['./dev2/*.{ts,tsx}', '!**/*.{look,test}.tsx', '!**/index.ts'], { eager: true }),
  people: import.meta.glob(['./people/*.{ts,tsx}', '!**/*.{look,test}.tsx', '!**/index.ts'], { eager: true }),
};

/** What the modules of a kit share with one another, or keep for whoever names the module. */
const inner = {
  dev2: [
    'MAX_GROWTH',
    'PICKED_EDGE',
    'Segments',
    'SheetClose',
    'SheetHandle',
    'accentGround',
    'buttonLook',
    'chipGround',
    'chipLook',
    'edged',
    'fieldLook',
    'inWell',
    'useHandleDrag',
    'useShare',
    'useSheetFoot',
  ],
  people: ['DEV2_ONBOARDING', 'DeepGround', 'Glow', 'PeopleGround', 'RoundButton', 'faceSizes'],
};

it.each<['dev2' | 'people', Names]>([
  ['dev2', dev2],
  ['people', people],
])('offers the whole kit %s, and nothing that is meant for the kit alone', (kit, point) => {
  const own = Object.assign({}, ...Object.values(files[kit])) as Names;
  const missing = Object.keys(own).filter((name) => !(name in point));
  // A new export fails here until the import point offers it or `inner` lists it. The plain sort
  // puts capitals first, so 'SheetHandle' stands before 'accentGround' in `inner`.
  expect(missing.sort()).toEqual(inner[kit]);
  // The same name isn't enough: it must be the very same value.
  const replaced = Object.keys(own).filter((name) => name in point && point[name] !== own[name]);
  expect(replaced).toEqual([]);
});

it('offers the second design system under names that other systems have too', () => {
  expect(dev2).toMatchObject({ radius: dev2Scales.radius, space: dev2Scales.space, size: dev2Scales.size });
  expect(dev2.Kicker).toBe(Kicker);
  expect(dev2.CodeBoxes).not.toBe(people.CodeBoxes);
});

it('leaves to their own modules what few screens need', () => {
  const elsewhere = /^(useDev2AccentKey|initialOf|LIVE_EMOJI_ALIAS|boxFor|fieldHeight|SELF_CLEAR|FIELD_HEIGHT)$/;
  expect(Object.keys(dev2).filter((name) => elsewhere.test(name))).toEqual([]);
});
