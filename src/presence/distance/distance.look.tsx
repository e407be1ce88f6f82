/*
 * Sets up sample screens with made-up people: the whole distance screen signed in to one room, and
 * the peek and the dialog by themselves. `opened` gives its three answers for the same room, and
 * they are joined by member id, so a person's index in `people` has to mean the same in all of
 * them. The times are counted from the present, which keeps the samples equally old whenever they
 * are shown.
 */
import { encodeCell } from '../beacon/placeCells';
import { DistanceScreen } from '../DistanceScreen';
import { circleOf, idOf, ME, SignedIn } from '@/testing/signedIn';
import { OpenMapsConfirm } from './OpenMapsConfirm';
import { PersonPeek } from './PersonPeek';
import type { StreetPerson } from './streetPerson';

/**
 * Negative minutes lie in the past: -190 is a little over three hours ago.
 */
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
const family = circleOf(1, 'Family');

/**
 * The first is the user. Sam and Ada have no `at` and so no area; Sam is paused as well.
 */
const people = [
  { display_name: 'Ines', hex_tone: 'sage', place_label: 'Alfama', at: [38.7119, -9.1302] },
  {
    display_name: 'Tomás',
    hex_tone: 'rose',
    place_label: 'Graça',
    glow: 'steady',
    at: [38.7169, -9.1312],
    distance_m: 900,
  },
  {
    display_name: 'Maximiliana Fernandes',
    hex_tone: 'gold',
    place_label: 'Parque das Nações',
    glow: 'buzzing',
    at: [38.768, -9.094],
    distance_m: 6900,
    captured_at: inMinutes(-190),
  },
  { display_name: 'Noor', hex_tone: 'sand', place_label: 'Cascais', at: [38.697, -9.42], distance_m: 25_300 },
  { display_name: 'Sam', hex_tone: 'ink', dark_until: inMinutes(95) },
  { display_name: 'Ada', hex_tone: 'sage', glow: 'frayed' },
];

const opened = (count: number, isExact = false) => (
  <SignedIn
    rooms={[family]}
    answers={{
      // Without `at` the latitude falls back to 0 and the geohash to null. `row` comes last so
      // that a person's own values win, such as the -190 minutes over the default -4.
      constellation_ledger: () =>
        people.slice(0, count).map(({ at: [lat = 0, lng = 0] = [], ...row }, i) => ({
          member_id: idOf(i + 200),
          captured_at: inMinutes(-4),
          expires_at: inMinutes(300),
          place_kind: 'neighbourhood',
          geohash6: lat ? encodeCell(lat, lng) : null,
          ...row,
        })),
      constellation_people: () =>
        people.slice(0, count).map(({ display_name, hex_tone }, i) => ({
          member_id: idOf(i + 200),
          user_id: i === 0 ? ME : idOf(i + 300),
          display_name,
          hex_tone,
          is_self: i === 0,
        })),
      // Member 201 is index 1, Tomás, and the fix is the same point as his `at`.
      constellation_exact: () =>
        isExact
          ? [
              {
                member_id: idOf(201),
                lat: 38.7169,
                lng: -9.1312,
                speed_mps: 9,
                motion: 'driving',
                fixed_at: inMinutes(-1),
                expires_at: inMinutes(600),
              },
            ]
          : [],
    }}
  >
    <DistanceScreen />
  </SignedIn>
);

export const Six = () => opened(6);
export const SixExact = () => opened(6, true);
export const Alone = () => opened(1);

const noor: StreetPerson = {
  id: 'noor',
  userId: null,
  name: 'Noor',
  tone: 'sand',
  placed: true,
  km: 25,
  bearing: 270,
  feeling: { word: 'buzzing', label: 'excited' },
  place: 'Cascais',
  line: 'Cascais',
  when: null,
  stale: false,
  sentence: 'Noor: Cascais',
};
const none = () => {};

export const Peek = () => <PersonPeek person={noor} onClose={none} />;
/**
 * No place and not placed, so the sheet has no map and shows the sentence.
 */
export const PeekWithoutPlace = () => (
  <PersonPeek
    person={{ ...noor, placed: false, place: null, feeling: null, sentence: 'Noor is paused until 22:05' }}
    onClose={none}
  />
);
export const Confirm = () => <OpenMapsConfirm place="Praça do Comércio" onOpen={none} onCancel={none} />;
