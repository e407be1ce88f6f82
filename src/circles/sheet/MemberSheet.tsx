/*
 * Shows one member in a sheet, or one line that says why there is nobody to show. The ledger of
 * the room gives the entries and the time base; the entry found by memberId goes down to Person,
 * which hands it to the head, the sentence, the talk tiles, the exact location and the status
 * rows. Every part gets the same `now`, so they agree on what is live, stale or paused. Membership
 * is watched separately through the rooms, so that leaving the room empties the sheet even if the
 * ledger still has entries.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { useMyPoint } from '@/presence/beacon/useMyPoint';
import { liveFixOf } from '@/presence/distance/distances';
import { useHomeTime } from '@/presence/home/useHomeTime';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { useLedger } from '@/rooms/ledger/useLedger';
import { useRooms } from '@/rooms/RoomsContext';
import { useBack, useHardwareBack } from '@/ui/back';
import { Sheet } from '@/ui/dev2/Sheet';
import { SheetScroll } from '@/ui/dev2/SheetScroll';
import { personSheetStyle } from '@/ui/people/personSheetStyle';
import { pgap } from '@/ui/people/pgap';
import { usePersonViews } from '../people/usePersonViews';
import { BatteryRequest } from './BatteryRequest';
import { ExactLocation } from './ExactLocation';
import { exactDistance, isDark, personSentence } from './personFacts';
import { PersonHead } from './PersonHead';
import { PersonStatus } from './PersonStatus';
import { PersonTalk } from './PersonTalk';

type Props = { roomId: string; memberId: string };

/** How one member of a room is, and what the user can do with them. */
export function MemberSheet({ roomId, memberId }: Props) {
  const palette = useDev2();
  const back = useBack();
  const [isOpen, setOpen] = useState(true);
  // Back only flips the open flag; where to go afterwards is decided in onClose.
  useHardwareBack(() => {
    setOpen(false);
    return true;
  });
  const ledger = useLedger(roomId);
  const now = useHomeTime(ledger);
  const { entries, loading, error } = ledger;
  const isOut = useIsOut(roomId);
  // Once the user is out, entries still held by the ledger are ignored, or the sheet would go on
  // showing the member.
  const entry = isOut ? undefined : entries.find((one) => one.memberId === memberId);
  const isAlone = isOut || entries.length === 0; // whoever is in a room sees at least themselves
  const reason = isAlone ? "You're not in this circle." : "That person isn't in this circle.";
  // The order matters: being out beats loading, loading beats an error, and an error beats the
  // plain reason. With two entries, no error and an unknown id, it ends at "That person isn't in
  // this circle."
  const missing = isOut ? reason : loading ? 'One moment.' : (error ?? reason);
  return (
    <Sheet
      soft
      closeButton={false}
      closeLabel="Close"
      open={isOpen}
      onClose={() => (back.show ? back.go() : router.replace('/sky'))}
      style={personSheetStyle(palette)}
    >
      {entry ? (
        <SheetScroll>
          <Person
            entry={entry}
            me={loading ? undefined : entries.find(({ isSelf }) => isSelf)?.memberId}
            now={now}
            roomId={roomId}
          />
        </SheetScroll>
      ) : (
        <DText color={palette.muted} aria-live="polite" style={styles.missing}>
          {missing}
        </DText>
      )}
    </Sheet>
  );
}

/** Whether the user was in the room when the sheet opened, and has left it or been removed since. */
function useIsOut(roomId: string): boolean {
  const isIn = useRooms().roomOf(roomId) !== undefined;
  const [wasIn, setWasIn] = useState(isIn);
  // Set during render, which React answers with another render at once; the guard keeps that from
  // looping. It also catches a room that arrives after the first render. As wasIn never goes back
  // to false, somebody who was never in the room doesn't count as out.
  if (isIn && !wasIn) setWasIn(true);
  return wasIn && !isIn;
}

type PersonProps = {
  entry: LedgerEntry;
  /** The user's own membership. */
  me: string | undefined;
  now: number;
  roomId: string;
};

/**
 * The battery request waits for `me`, which is undefined while the ledger loads. It is for
 * somebody else whose percentage is null and who doesn't share it; shares of null count as not
 * sharing.
 */
function Person({ entry, me, now, roomId }: PersonProps) {
  const { body } = useDev2();
  const { memberId, userId, displayName: name, isSelf, darkUntil, placeLabel, shares, batteryPct } = entry;
  const viewOf = usePersonViews();
  // The phone's own point is wanted only when there is an exact fix of somebody else to measure
  // to.
  const point = useMyPoint(!isSelf && Boolean(entry.exact));
  // Null for oneself, during a pause and without a live fix, and then ExactLocation isn't mounted
  // at all.
  const fix = isSelf || isDark(entry, now) ? null : liveFixOf(entry, now);
  const distance = exactDistance(entry, point, now);
  return (
    <View style={styles.person}>
      <PersonHead entry={entry} now={now} />
      <DText s="bubble" color={body}>
        {personSentence(entry, point, now)}
      </DText>
      {userId !== null && !isSelf && (
        <PersonTalk view={viewOf(userId, isSelf)} name={name} userId={userId} darkUntil={darkUntil} roomId={roomId} />
      )}
      {fix && (
        <ExactLocation
          roomId={roomId}
          memberId={memberId}
          name={name}
          fix={fix}
          distance={distance && `${distance} from you`}
          place={placeLabel}
          now={now}
        />
      )}
      <PersonStatus entry={entry} now={now} />
      {me !== undefined && !isSelf && batteryPct === null && !shares?.battery && (
        <BatteryRequest roomId={roomId} me={me} name={name} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  person: { gap: pgap.sheet },
  missing: { paddingVertical: pgap.card, textAlign: 'center' },
});
