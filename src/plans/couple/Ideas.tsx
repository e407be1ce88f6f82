/*
 * Shows ideas one kind at a time, with tiles to choose the kind and a line to add another. The
 * picked tile does three jobs: it filters the list, chooses the hint, and sets the kind under
 * which a new idea is stored. Rows get their entries from planEntry directly, because entriesOf
 * would drop plans that have no day.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { IdeaTile, kindGlyph, QuickAdd, RoomList, RoomNote, RoomSection, RoomSkeleton } from '@/couples/kit';
import type { CouplePlan, CouplePlanKind } from '@/couples/data/plans';
import { useLine } from '../lists/useLine';
import { planEntry } from './entries';
import { ItemRow, type Rows } from './ItemRow';
import { IDEA_GROUPS } from './planKinds';

type Props = {
  roomId: string;
  /**
   * Not filtered by date here, so the caller must pass plans without a day. The heading counts all
   * of them and each tile counts its own kind: with three places and two films, the heading says
   * "5 saved".
   */
  ideas: readonly CouplePlan[];
  loading: boolean;
  rows: Rows;
  /** Answers whether it was stored. */
  onAdd: (kind: CouplePlanKind, title: string) => Promise<boolean>;
};

/** What the two want to do some day, by kind. */
export function Ideas({ roomId, ideas, loading, rows, onAdd }: Props) {
  const [picked, pick] = useState<CouplePlanKind>('place');
  // The line is keyed by room but not by kind, so switching tiles keeps the same text, and it is
  // added under the kind picked at that time.
  const [text, setText, add] = useLine(`plan:idea:${roomId}`, (title) => onAdd(picked, title));
  // An empty result still leaves the add line in place, under a short note.
  const shown = ideas.filter(({ kind }) => kind === picked);
  const hint = IDEA_GROUPS.find(({ key }) => key === picked)?.hint ?? '';
  return (
    <>
      <RoomSection top={16} title="Ideas, no day yet" aside={loading ? undefined : `${ideas.length} saved`} />
      <View style={styles.tiles}>
        {IDEA_GROUPS.map(({ key, label }) => (
          <IdeaTile
            key={key}
            icon={(colour) => kindGlyph(key, colour, 17)}
            label={label}
            count={ideas.filter(({ kind }) => kind === key).length}
            picked={key === picked}
            onPress={() => pick(key)}
          />
        ))}
        <View style={styles.free} />
        <View style={styles.free} />
      </View>
      {loading ? (
        <RoomSkeleton rows={1} label="Loading your ideas" />
      ) : (
        <RoomList>
          {shown.map((plan) => (
            <ItemRow key={plan.id} entry={planEntry(plan)} section="ideas" last={false} rows={rows} />
          ))}
          <View style={styles.foot}>
            {shown.length === 0 && <RoomNote>Nothing here yet.</RoomNote>}
            <QuickAdd
              value={text}
              onChangeText={setText}
              placeholder={`${hint}…`}
              label={`Add: ${hint}`}
              onAdd={() => void add()}
            />
          </View>
        </RoomList>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  free: { flexBasis: '30%', flexGrow: 1 }, // the last row has one tile
  foot: { gap: 10, padding: 14 },
});
