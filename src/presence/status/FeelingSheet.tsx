/*
 * Collects a feeling, an optional activity and how long to show them, and saves the three together
 * with one call. Until the button is pressed the choices live only in this sheet's state, so
 * closing it drops them. The end is worked out twice from the same key: from the light time for
 * the words under the title, and from the clock at the moment of the press for what is saved.
 * Success closes the sheet, and a failure keeps it open with the choices still made.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { clockOf } from '@/backend/models/time';
import { space } from '@/design/tokens/dev2Scales';
import { joinNames } from '@/joinNames';
import { screenReader } from '@/platform/keys/screenReader';
import { useRooms } from '@/rooms/RoomsContext';
import { useBack } from '@/ui/back';
import { Chip } from '@/ui/dev2/Chip';
import { useBusy } from '@/ui/useBusy';
import { type FeelingFor, feelingUntil } from '../beacon/feelingEnd';
import { useLightTime } from '../beacon/useLightTime';
import { useLight } from '../LightContext';
import { ACTIVITIES, ACTIVITY_LABEL, type ActivityKey, GLOW_LABEL, type GlowKey } from '@/rooms/ledger/presence';
import { FeelingGrid } from './FeelingGrid';
import { SheetFoot } from './SheetFoot';
import { SheetSegment } from './SheetSegment';
import { StatusSheet } from './StatusSheet';
import { FieldKicker } from './texts';

/**
 * The order here is the order in the grid. The const assertion keeps each key a literal, which
 * lets it index the labels and keeps the grid's onChange within the known feelings.
 */
const FEELINGS = (['steady', 'wired', 'tender', 'buzzing', 'frayed', 'low', 'flat'] as const).map((key) => ({
  key,
  label: GLOW_LABEL[key],
}));
const SHOW_FOR: { key: FeelingFor; label: string }[] = [
  { key: '2h', label: '2 hours' },
  { key: 'tonight', label: 'Tonight' },
  { key: 'tomorrow', label: 'Tomorrow' },
];

/** Tells the user's circles how they are and what they do. */
export function FeelingSheet() {
  const { now, setFeeling } = useLight();
  const [glow, feel] = useState<GlowKey>('steady');
  // Null means no activity. Pressing the picked chip again goes back to it, whereas a feeling is
  // always set.
  const [activity, act] = useState<ActivityKey | null>(null);
  const [showFor, choose] = useState<FeelingFor>('tonight');
  const [warning, warn] = useFailure();
  const leave = useBack().go;
  const time = new Date(useLightTime());

  const { busy, press } = useBusy(async () => {
    warn(null);
    try {
      // Takes the clock anew at the press, so a sheet left open for ten minutes still gives the
      // full length from now on.
      await setFeeling(glow, activity, feelingUntil(showFor, now()));
      leave();
      screenReader.announce(`Feeling ${GLOW_LABEL[glow].toLowerCase()}`);
    } catch (error) {
      report(error, 'glow.save');
      warn(humanError(error, "Your feeling didn't save. Nothing changed. Try again."));
    }
  });
  return (
    <StatusSheet
      top={110}
      title="How are you feeling?"
      sub={`Your circles see it until ${endWords(feelingUntil(showFor, time), time)}.`}
      onClose={leave}
      footer={<SheetFoot line={useAudience()} warn={warning} label="Set feeling" busy={busy} onPress={press} />}
    >
      <FieldKicker>Feeling</FieldKicker>
      <FeelingGrid items={FEELINGS} value={glow} onChange={feel} />
      <FieldKicker>Doing</FieldKicker>
      <View style={styles.chips}>
        {ACTIVITIES.map((key) => (
          <Chip
            key={key}
            label={ACTIVITY_LABEL[key]}
            picked={key === activity}
            onPress={() => act(key === activity ? null : key)}
          />
        ))}
      </View>
      <FieldKicker>Show it for</FieldKicker>
      <SheetSegment items={SHOW_FOR} value={showFor} onChange={choose} />
    </StatusSheet>
  );
}

/** A day ends a minute early, which people call midnight. */
function endWords(end: Date, now: Date): string {
  // Only an end that reads exactly 23:59 is put in words, however it was chosen. Any other is
  // given as its clock alone, without a day.
  const clock = clockOf(end.toISOString());
  if (clock !== '23:59') return clock;
  // An end at 23:59 on today's date becomes "midnight", and one on a later date "midnight
  // tomorrow". That fits as long as no choice ends after the next day.
  return end.toDateString() === now.toDateString() ? 'midnight' : 'midnight tomorrow';
}

/** Who will see it. Nothing is said before the rooms have been read. */
function useAudience(): string | undefined {
  // Being a hook, this has to run on each render of the sheet, so its call in the footer mustn't
  // be moved behind a condition.
  const { roomsWithCouple: circles, loaded, failed } = useRooms();
  // Circles already known are named even if a later read failed. With none, "not shared" is said
  // only after a read that succeeded; otherwise undefined comes back and the foot leaves its line
  // out.
  if (circles.length > 0) return `Shared with ${joinNames(circles.map(({ name }) => name))}`;
  return loaded && !failed ? 'Not shared with anyone yet. Join or start a circle first.' : undefined;
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g6 } });
