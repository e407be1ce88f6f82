/*
 * Stages the member sheet in the states it can be in, one export for each, to be looked at. All go
 * through `opened`, which builds the backend's answers for two people, Ines as the user and one
 * other, and lays the sheet over a plain circle page. An export names only what differs from a
 * member with fresh news, a connection and no exact location. Times are counted from the moment of
 * rendering, so the states don't age.
 */
import { type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { connectionWith, PeopleStage } from '../people/people.fake';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { Headline } from '@/ui/people/texts';
import { MemberSheet } from './MemberSheet';

/**
 * Negative minutes lie in the past: -12 is twelve minutes ago.
 */
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
const family = circleOf(1, 'Family');
const [mine, theirs] = [idOf(200), idOf(201)];

/**
 * `ledger` replaces the default presence as a whole, while `shares` overrides single choices. `of`
 * picks whose sheet opens.
 */
type Told = {
  name?: string;
  ledger?: Record<string, unknown>;
  shares?: Record<string, boolean>;
  exact?: boolean;
  connected?: boolean;
  of?: string;
};

/** A member who shares all but their exact location, unless told otherwise. */
function opened({ name = 'Noor', ledger, shares, exact = false, connected = true, of = theirs }: Told = {}) {
  const people = [
    { member_id: mine, user_id: ME, display_name: 'Ines', hex_tone: 'sage', is_self: true },
    { member_id: theirs, user_id: idOf(301), display_name: name, hex_tone: 'sand', is_self: false },
  ];
  const presence = {
    glow: 'steady',
    activity: 'working',
    place_label: 'Alfama',
    place_kind: 'neighbourhood',
    distance_m: 2600,
    battery_pct: 64,
    captured_at: inMinutes(-12),
    expires_at: inMinutes(300),
  };
  // Exact sharing isn't among these; it shows through the constellation_exact answer instead.
  const choices = { share_place: true, share_glow: true, share_activity: true, share_battery: true };
  const fix = { lat: 38.7169, lng: -9.1312, speed_mps: 9, motion: 'driving' };
  return (
    <PeopleStage
      rooms={[family]}
      connections={connected ? [connectionWith(name, { userId: idOf(301) })] : []}
      answers={{
        // Both people get the same presence, except that the user's own row has no distance, as
        // nobody is away from themselves.
        constellation_ledger: () =>
          people.map((person) => ({ ...person, ...(ledger ?? presence), ...(person.is_self && { distance_m: null }) })),
        constellation_people: () => people,
        memberships: () => people.map(({ member_id: id }) => ({ id, ...choices, ...shares })),
        // Only the other member ever has a fix, one minute old and good for ten hours; without
        // `exact` the list is empty.
        constellation_exact: () =>
          exact ? [{ member_id: theirs, ...fix, fixed_at: inMinutes(-1), expires_at: inMinutes(600) }] : [],
        birthday_of: () => [{ month: 6, day: 5, year: null }],
      }}
    >
      <Behind>
        <MemberSheet roomId={family.id} memberId={of} />
      </Behind>
    </PeopleStage>
  );
}

/**
 * The absolute fill lets the sheet cover the page while the page stays visible behind it.
 */
const Behind = ({ children }: { children: ReactNode }) => (
  <View style={{ flex: 1 }}>
    <PeoplePage title="Family">
      <Headline lead="Your" tail="circle." />
    </PeoplePage>
    <View style={StyleSheet.absoluteFill}>{children}</View>
  </View>
);

const nothingShared = { share_place: false, share_glow: false, share_activity: false, share_battery: false };

export const Live = () => opened();
/**
 * Over three hours old and without an end time, so the words are in the past tense.
 */
export const Stale = () =>
  opened({ ledger: { place_label: 'Alfama', activity: 'out', captured_at: inMinutes(-190) }, connected: false });
/**
 * Only the end of the pause is told; place, feeling and battery are missing from the answer.
 */
export const Paused = () => opened({ ledger: { dark_until: inMinutes(95) } });
/**
 * The news is an hour old, but the feeling and activity ended five minutes ago.
 */
export const Expired = () =>
  opened({ ledger: { glow: 'low', activity: 'gym', captured_at: inMinutes(-60), expires_at: inMinutes(-5) } });
export const Exact = () => opened({ exact: true });
/**
 * The long name recurs in each "isn't sharing" line, which shows how the rows cope with long text.
 */
export const NothingShared = () =>
  opened({
    name: 'Maximiliana Fernandes da Silva e Albuquerque',
    ledger: { captured_at: inMinutes(-3) },
    shares: nothingShared,
    connected: false,
  });
/**
 * One's own sheet, without the talk tiles and the battery request.
 */
export const Oneself = () => opened({ of: mine });
/**
 * This id belongs to neither person, so the sheet shows its one-line reason.
 */
export const Stranger = () => opened({ of: idOf(999) });
