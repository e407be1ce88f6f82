/*
 * Works out, once at load, the colours of a couples room for each accent and theme, and those of
 * the watch stage for each accent. `pick` takes one column from a table, a room function adds the
 * colours that come from the accent itself or repeat another, and `withCouplesAccent` copies the
 * gold family to the red one. The exported functions only look up the finished objects. These are
 * partial palettes, to be spread over a full one.
 */
import { ACCENTS, type AccentKey, accents } from './accents';
import type { Theme } from './colours';

// A couples room is coloured throughout by the couple's accent. Its colours lie over those of a palette.
// In the tables each row is one colour, with a value for every accent in the order of ACCENTS.

const light = {
  'bg.page': ['#EFDCEF', '#E0DAF1', '#F1DADF', '#F1E1DA', '#F1E9DA', '#E2E9E5', '#DAF1F0', '#DAE3F1', '#E0E4EB'],
  'bg.raised': ['#F9F1F8', '#F3F0F9', '#F9F0F2', '#F9F3F0', '#F9F6F0', '#F3F6F5', '#F0F9F9', '#F0F4F9', '#F3F4F7'],
  'bg.sunken': ['#E7CAE6', '#D1C8EA', '#EAC8CF', '#EAD2C8', '#EADEC8', '#D3DED9', '#C8EAE8', '#C8D5EA', '#D1D7E1'],
  'gold.wash': ['#F7EDF7', '#F0EDF8', '#F8EDEF', '#F8F0ED', '#F8F4ED', '#F0F4F2', '#EDF8F7', '#EDF1F8', '#F0F2F5'],
  'text.primary': ['#281527', '#1A142A', '#2A1418', '#2A1A14', '#2A2214', '#1B221E', '#142A29', '#141C2A', '#191E24'],
  'text.body': ['#351C35', '#221A37', '#371A20', '#37231A', '#372D1A', '#242D29', '#1A3736', '#1A2637', '#222730'],
  'text.muted': ['#512F50', '#372C54', '#542C34', '#54382C', '#54462C', '#39463F', '#2C5452', '#2C3C54', '#363E49'],
  'text.faint': ['#573256', '#3B2F5B', '#5B2F38', '#5B3C2F', '#5B4C2F', '#3E4C45', '#2F5B58', '#2F405B', '#3B434F'],
  gold: ['#7A3B78', '#6142B1', '#A03047', '#9A421D', '#855800', '#4D6458', '#1F6F6B', '#2D5AA0', '#3E4A5C'],
  'gold.text': ['#592B58', '#36275D', '#5D2732', '#5D3727', '#5D4B27', '#3A4B42', '#275D5A', '#273D5D', '#36404F'],
  'text.fainter': ['#80577E', '#605383', '#83535D', '#836153', '#837353', '#63736B', '#538381', '#536683', '#606977'],
  rule: ['#DDC5DD', '#CBC3E0', '#E0C3C9', '#E0CBC3', '#E0D6C3', '#CDD6D1', '#C3E0DE', '#C3CEE0', '#CAD0D8'],
  'rule.strong': ['#CBA4CA', '#AEA1CE', '#CEA1AA', '#CEAEA1', '#CEBFA1', '#B0BFB7', '#A1CECC', '#A1B3CE', '#ADB5C2'],
  'gold.wash.rule': ['#D6B8D5', '#BFB5D9', '#D9B5BC', '#D9C0B5', '#D9CDB5', '#C1CCC7', '#B5D9D7', '#B5C3D9', '#BEC5CF'],
  'ink.on.muted': ['#E5DCE5', '#DEDBE6', '#E6DBDD', '#E6DEDB', '#E6E2DB', '#E4E7E5', '#DBE6E5', '#DBDFE6', '#DEE0E3'],
};

/**
 * Has no rows for `gold`, `ink` and `ink.on.muted`, which `darkRoom` fills in from the accent and
 * the light table.
 */
const dark = {
  'bg.page': ['#311631', '#1D1434', '#34141A', '#341D14', '#342914', '#1F2923', '#143432', '#142034', '#1C222B'],
  'bg.raised': ['#471F45', '#291C4A', '#4A1C25', '#4A2A1C', '#4A3A1C', '#2C3A33', '#1C4A48', '#1C2E4A', '#28313E'],
  'bg.sunken': ['#231023', '#140E25', '#250E13', '#25150E', '#251D0E', '#161D19', '#0E2524', '#0E1725', '#14181F'],
  'gold.wash': ['#4E234C', '#2D1F51', '#511F29', '#512E1F', '#51401F', '#304038', '#1F514F', '#1F3351', '#2C3644'],
  'text.primary': ['#F7F2F7', '#F4F2F8', '#F8F2F3', '#F8F4F2', '#F8F6F2', '#F4F6F5', '#F2F8F7', '#F2F4F8', '#F3F5F6'],
  'text.body': ['#EDE3ED', '#E5E2EE', '#EEE2E4', '#EEE6E2', '#EEEAE2', '#E6EAE8', '#E2EEEE', '#E2E7EE', '#E5E7EB'],
  'text.muted': ['#DAC8D9', '#CDC7DB', '#DBC7CB', '#DBCDC7', '#DBD4C7', '#CED4D1', '#C7DBDA', '#C7CFDB', '#CCD0D6'],
  'text.faint': ['#D2BCD1', '#C1BAD4', '#D4BABF', '#D4C2BA', '#D4CBBA', '#C3CBC7', '#BAD4D2', '#BAC4D4', '#C1C6CD'],
  'gold.text': ['#E4C8E3', '#CFC6E7', '#E7C6CC', '#E7CFC6', '#E7DBC6', '#D1DBD6', '#C6E7E5', '#C6D3E7', '#CED5DE'],
  'text.fainter': ['#AD85AB', '#8F82B0', '#B0828B', '#B09082', '#B0A082', '#92A099', '#82B0AE', '#8294B0', '#8E97A4'],
  rule: ['#502A4F', '#332753', '#532730', '#533427', '#534427', '#36443D', '#275351', '#273953', '#333B48'],
  'rule.strong': ['#713C70', '#493776', '#763744', '#764A37', '#766137', '#4D6156', '#377673', '#375076', '#485466'],
  'track.off': ['#572E55', '#382A5A', '#5A2A34', '#5A392A', '#5A4A2A', '#3B4A42', '#2A5A58', '#2A3D5A', '#37404E'],
  'gold.wash.rule': ['#784076', '#4D3B7D', '#7D3B48', '#7D4E3B', '#7D663B', '#51665B', '#3B7D7A', '#3B557D', '#4C596C'],
};

/** Nearly black whatever the theme, for watching together and for moments. */
const watch = {
  'bg.page': ['#120D11', '#0E0D12', '#120D0E', '#120E0D', '#12100D', '#0E100F', '#0D1212', '#0D0F12', '#0E0F11'],
  'bg.raised': ['#231A23', '#1C1924', '#24191B', '#241C19', '#242019', '#1D201F', '#192424', '#191D24', '#1C1E21'],
  'bg.sunken': ['#0C090C', '#09080C', '#0C0809', '#0C0908', '#0C0B08', '#0A0B0A', '#080C0C', '#080A0C', '#090A0B'],
  'gold.wash': ['#291E29', '#211D2A', '#2A1D20', '#2A211D', '#2A261D', '#222624', '#1D2A29', '#1D222A', '#212327'],
  'text.primary': ['#F6F3F6', '#F4F3F7', '#F7F3F4', '#F7F4F3', '#F7F5F3', '#F4F5F5', '#F3F7F6', '#F3F4F7', '#F4F5F6'],
  'text.body': ['#ECE5EB', '#E6E4EC', '#ECE4E6', '#ECE6E4', '#ECE9E4', '#E7E9E8', '#E4ECEC', '#E4E7EC', '#E6E8EA'],
  'text.muted': ['#D4C4D3', '#C8C3D5', '#D5C3C7', '#D5C8C3', '#D5CFC3', '#C9CFCC', '#C3D5D4', '#C3CAD5', '#C8CBD0'],
  'text.faint': ['#CBB8CB', '#BDB7CD', '#CDB7BB', '#CDBDB7', '#CDC5B7', '#BEC5C2', '#B7CDCC', '#B7C0CD', '#BDC1C7'],
  'gold.text': ['#E4C8E3', '#CFC6E7', '#E7C6CC', '#E7CFC6', '#E7DBC6', '#D1DBD6', '#C6E7E5', '#C6D3E7', '#CED5DE'],
  'text.fainter': ['#A989A8', '#9187AB', '#AB878E', '#AB9187', '#AB9F87', '#939F99', '#87ABAA', '#8795AB', '#9097A2'],
  rule: ['#322532', '#282433', '#332427', '#332824', '#332E24', '#292E2B', '#243332', '#242A33', '#282B2F'],
  'rule.strong': ['#4C384C', '#3D364E', '#4E363B', '#4E3D36', '#4E4636', '#3F4642', '#364E4D', '#36404E', '#3D4148'],
  'track.off': ['#3B2B3A', '#2F2A3C', '#3C2A2E', '#3C2F2A', '#3C362A', '#303633', '#2A3C3B', '#2A313C', '#2F3237'],
  'gold.wash.rule': ['#523C52', '#423B54', '#543B40', '#54423B', '#544B3B', '#434B47', '#3B5453', '#3B4554', '#41464E'],
  ink: ['#473446', '#383248', '#483237', '#483932', '#484132', '#3A413D', '#324847', '#323B48', '#383C42'],
};

/**
 * Marigold is fifth in ACCENTS, so its column is 4 and its light `bg.page` is '#F1E9DA'.
 * Reordering ACCENTS without the rows gives accents each other's colours. An accent without a
 * column yields undefined for every key, which the cast hides from the compiler.
 */
function pick<Key extends string>(table: Record<Key, string[]>, accent: AccentKey) {
  const column = ACCENTS.indexOf(accent);
  return Object.fromEntries(Object.entries<string[]>(table).map(([key, row]) => [key, row[column]])) as Record<
    Key,
    string
  >;
}

/** In a couples room the couple's accent is also the person's. */
function withCouplesAccent<Ink extends Record<'gold' | 'gold.text' | 'gold.wash' | 'gold.wash.rule', string>>(
  ink: Ink,
) {
  // Reads the gold colours from the finished argument, so a caller that replaces `gold` must do so
  // before the call. Otherwise `accent.red` would keep the old value.
  return {
    ...ink,
    'accent.red': ink.gold,
    'accent.red.text': ink['gold.text'],
    'accent.red.wash': ink['gold.wash'],
    'accent.red.wash.rule': ink['gold.wash.rule'],
  };
}

/**
 * Has no return type because `RoomInk` is derived from it; naming that type here would be
 * circular.
 */
function lightRoom(accent: AccentKey) {
  const ink = pick(light, accent);
  // The light table has no row for `track.off`, which shares the colour of `rule`: '#CAD0D8' in
  // slate. `ink` is the accent's light base.
  return withCouplesAccent({ ...ink, ink: accents[accent].light.base, rust: '#8F2F0A', 'track.off': ink.rule });
}

/**
 * The declared return type holds this room to the keys of the light one, so a colour added there
 * must be supplied here too before the code compiles.
 */
function darkRoom(accent: AccentKey): RoomInk {
  // `gold` is the accent's dark base, but `ink` stays the light base, and the muted text on it
  // comes from the light table to match. In violet that gives '#A99AEF' for `gold`, '#6545B8' for
  // `ink` and '#DEDBE6' for `ink.on.muted`.
  return withCouplesAccent({
    ...pick(dark, accent),
    gold: accents[accent].dark.base,
    ink: accents[accent].light.base,
    'ink.on.muted': pick(light, accent)['ink.on.muted'],
    rust: '#FED7AA',
  });
}

/**
 * Unlike in the dark room, `ink` comes from the table and is a subdued tone, '#484132' in
 * marigold. The text on it reuses the page's text colours, so `ink.on` equals `text.primary`, here
 * '#F7F5F3'.
 */
function watchRoom(accent: AccentKey): WatchInk {
  const ink = pick(watch, accent);
  return withCouplesAccent({
    ...ink,
    gold: accents[accent].dark.base,
    'ink.on': ink['text.primary'],
    'ink.on.muted': ink['text.muted'],
    rust: '#FED7AA',
  });
}

type RoomInk = ReturnType<typeof lightRoom>;
/**
 * The stage sets `ink.on` itself, whereas a room leaves the one of the palette beneath it.
 */
type WatchInk = RoomInk & { 'ink.on': string };

/**
 * Calls `make` for each accent straight away, so the tables above must already be set when the
 * module reaches the two calls below. The cast holds as long as ACCENTS lists every `AccentKey`.
 */
function perAccent<Ink>(make: (accent: AccentKey) => Ink) {
  return Object.fromEntries(ACCENTS.map((accent) => [accent, make(accent)])) as Record<AccentKey, Ink>;
}

/**
 * Built once and shared: `roomInk` hands out the same object each time. Spread it into a new
 * palette and don't write to it, or the change would reach every user of that room.
 */
export const rooms = perAccent((accent): Record<Theme, RoomInk> => ({
  light: lightRoom(accent),
  dark: darkRoom(accent),
}));
export const watchRooms = perAccent(watchRoom);

/**
 * Spread the result after the base palette, not before it, or the base colours win. Its 22 keys
 * replace their namesakes and the rest of the palette shows through.
 */
export function roomInk(accent: AccentKey, theme: Theme): RoomInk {
  return rooms[accent][theme];
}

/** Lies over a dark palette. */
export function watchInk(accent: AccentKey): WatchInk {
  // Takes no theme, because the stage has one look for both.
  return watchRooms[accent];
}
