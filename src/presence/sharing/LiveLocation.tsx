/*
 * Shows a card with somebody's exact location: a headline on movement or place, a map, a link to
 * Google Maps and, where the caller hands them in, travel times and movement alerts. It holds no
 * state and fetches nothing itself; the wording comes from helpers given the fix and the time in
 * now, so the ages shown move on only when the caller renders with a newer now. Travel and watch
 * are each passed whole to their own part, which decides what to show from its null values.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { reported } from '@/backend/client/report';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { links } from '@/platform/device/links';
import { GroupCard } from '@/ui/people/cards';
import { GActivity, GPin } from '@/ui/people/glyphs';
import { ToggleRow } from '@/ui/people/ToggleRow';
import { watchLabel, watchNote } from '../beacon/movementWatches';
import { asOfLine, legLine, orderedLegs, type TravelLeg } from '../beacon/travelTimes';
import { type ExactFix, movementLine, updatedLine } from '@/rooms/ledger/exactFix';
import { exactEmbedUrl, mapsUrl } from '../mapLinks';
import { MapPanel } from './MapPanel';

type Watch = {
  /** Null while it is not known. */
  on: boolean | null;
  /**
   * Takes the place of the note under the switch when the state is known, and stands alone when it
   * isn't.
   */
  problem: string | null;
  onChange: (on: boolean) => void;
};

type Travel = {
  /**
   * While true, the button can't be pressed, so a second request can't be started from here.
   */
  busy: boolean;
  /**
   * Null and an empty list look the same: no rows, and the button words of a first request.
   */
  legs: readonly TravelLeg[] | null;
  /** From when the two places are. */
  asOf: string | null;
  /**
   * Shown below the legs and not instead of them, so earlier times can stay in view after a later
   * request has failed.
   */
  problem: string | null;
  onAsk: () => void;
};

type Props = {
  name: string;
  fix: ExactFix;
  /** In words, as the place is. */
  distance: string | null;
  place: string | null;
  /** In ms. */
  now: number;
  /** The alerts for when they start or stop moving. */
  watch?: Watch;
  /**
   * Left out, like watch, where the card should not offer it at all.
   */
  travel?: Travel;
  style?: StyleProp<ViewStyle>;
};

/** Where somebody is exactly, while they share that. */
export function LiveLocation({ name, fix, distance, place, now, watch, travel, style }: Props) {
  const { accent } = useDev2();
  // Shared by the map and the link below it, so both lead to the same place. A failure to open
  // goes to the report, as nothing here waits for the promise.
  const open = () => void links.open(mapsUrl(fix)).catch(reported('exact.openMaps'));
  return (
    <GroupCard status style={style}>
      <View style={styles.body}>
        <Head
          movement={movementLine(name, fix, now)}
          name={name}
          sub={[distance, place].filter(Boolean).join(' · ')}
          updated={updatedLine(fix.fixedAt, now)}
        />
        <MapPanel
          url={exactEmbedUrl(fix)}
          role="link"
          label={`Map of ${name}'s exact location. Open in Google Maps`}
          height={180}
          onPress={open}
        />
        <Press
          accessibilityRole="link"
          accessibilityLabel={`Open ${name}'s location in Google Maps`}
          hitSlop={space.g12}
          onPress={open}
          style={styles.link}
        >
          <DText s="label" color={accent.text}>
            Open in Google Maps
          </DText>
        </Press>
        {travel && <TravelTimes name={name} {...travel} />}
      </View>
      {watch && <Alerts name={name} {...watch} />}
    </GroupCard>
  );
}

/**
 * A null movement means there is nothing to say of it, and an empty sub that neither distance nor
 * place is known.
 */
type HeadProps = { movement: string | null; name: string; sub: string; updated: string };

/**
 * Read out as one phrase instead of three pieces. Empty parts are dropped first, or a missing sub
 * would leave two commas in a row.
 */
function Head({ movement, name, sub, updated }: HeadProps) {
  const { accent, muted, faint } = useDev2();
  // The glyph and the title change together: the activity with a movement line, else the pin with
  // the general title.
  const Glyph = movement ? GActivity : GPin;
  const title = movement ?? `${name}'s exact location`;
  return (
    <View
      accessible
      role="group"
      accessibilityLabel={[title, sub, updated].filter(Boolean).join(', ')}
      style={styles.head}
    >
      <View style={[styles.tile, { backgroundColor: accent.wash }]}>
        <Glyph color={accent.text} />
      </View>
      <View style={styles.words}>
        <DText s="row.title">{title}</DText>
        {!!sub && (
          <DText s="meta" color={muted}>
            {sub}
          </DText>
        )}
        <DText s="meta" tabular color={faint}>
          {updated}
        </DText>
      </View>
    </View>
  );
}

/**
 * Legs from an earlier request stay while a new one runs; only the button changes. The time of the
 * places is shown just with legs, since without them it would refer to nothing.
 */
function TravelTimes({ name, busy, legs, asOf, problem, onAsk }: Travel & { name: string }) {
  const { accent, muted } = useDev2();
  const hasLegs = legs !== null && legs.length > 0;
  // Seen only when not busy. The spoken label stays the same in all states and names the ways of
  // travel, which the short words leave out.
  const ask = hasLegs ? 'Ask again' : 'How far from you';
  return (
    <View style={styles.travel}>
      <Press
        accessibilityRole="button"
        accessibilityLabel={`How far ${name} is from you, on foot, by bike and by car`}
        disabled={busy}
        hitSlop={space.g12}
        onPress={onAsk}
        style={styles.link}
      >
        <DText s="label" color={busy ? muted : accent.text}>
          {busy ? 'Working it out' : ask}
        </DText>
      </Press>
      {hasLegs && orderedLegs(legs).map((leg) => <Leg key={leg.mode} {...legLine(leg)} />)}
      {hasLegs && asOf && <Line>{asOfLine(asOf)}</Line>}
      {problem && <Line error>{problem}</Line>}
    </View>
  );
}

/**
 * Takes its props from what legLine returns, so the spread in TravelTimes keeps fitting when that
 * changes. The group's label joins the three texts, which would otherwise be read one at a time.
 */
function Leg({ mode, time, distance }: ReturnType<typeof legLine>) {
  const { muted } = useDev2();
  return (
    <View accessible role="group" accessibilityLabel={`${mode}, ${time}, ${distance}`} style={styles.leg}>
      <DText s="body.sm" style={styles.words}>
        {mode}
      </DText>
      <DText s="body.sm" weight="500" tabular>
        {time}
      </DText>
      <DText s="meta" tabular color={muted} style={styles.distance}>
        {distance}
      </DText>
    </View>
  );
}

function Alerts({ name, on, problem, onChange }: Watch & { name: string }) {
  // Compared with null because false is a known state too, and must show a switch that is off.
  if (on !== null) {
    return <ToggleRow label={watchLabel(name)} sub={problem ?? watchNote(name)} value={on} onChange={onChange} />;
  }
  // Without a known state there is no switch, as it would have to claim one. The body style gives
  // the line the padding that it would have inside the card's main part.
  return problem ? (
    <View style={styles.body}>
      <Line error>{problem}</Line>
    </View>
  ) : null;
}

/**
 * An error looks like any other line, but a screen reader is told to say it at once instead of
 * waiting for a pause.
 */
function Line({ children, error = false }: { children: ReactNode; error?: boolean }) {
  const { muted } = useDev2();
  return (
    <DText s="meta" color={muted} aria-live={error ? 'assertive' : 'polite'}>
      {children}
    </DText>
  );
}

/**
 * The words take the space left in a leg, and the distance has a least width with its text to the
 * right, so that the times line up from row to row.
 */
const styles = StyleSheet.create({
  body: { gap: space.g14, padding: space.g16 },
  head: { flexDirection: 'row', gap: space.g12 },
  tile: {
    width: size.rowIcon,
    height: size.rowIcon,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.tile,
  },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
  link: { alignSelf: 'flex-start' },
  travel: { gap: space.g8 },
  leg: { flexDirection: 'row', alignItems: 'baseline', gap: space.g12 },
  distance: { minWidth: 56, textAlign: 'right' },
});
