/*
 * Draws the history segment: three figures, a switch between together and alone, and the groups of
 * what was watched. The room's rows go through historyCounts for the figures and through
 * historyGroups for the two sections. The chosen filter belongs to the caller, which keeps it
 * while another segment is on the screen and this one is unmounted.
 */
import { StyleSheet, View } from 'react-native';
import { RoomList, RoomSection } from '@/couples/kit/cards';
import { RoomSegments } from '@/couples/kit/choices';
import { RoomNote } from '@/couples/kit/feedback';
import { MotionList, MotionRow } from '@/design/motion/MotionList';
import { useTick } from '@/design/theme/useTick';
import { space } from '@/design/tokens/dev2Scales';
import { useStore } from '@/store';
import { WatchStat } from '../kit/tiles';
import { historyCounts, type HistoryFilter, type HistoryGroup, historyGroups } from '../rules/historyGroups';
import { HistoryRow } from './HistoryRow';
import { useWatching, useWatchWords } from './WatchContext';

/**
 * The keys go to onFilter as they are, so they have to be values of HistoryFilter; 'as const'
 * keeps them literal for that.
 */
const FILTERS = [
  { key: 'together', label: 'Together' },
  { key: 'alone', label: 'On my own' },
] as const;

type Props = { filter: HistoryFilter; onFilter: (filter: HistoryFilter) => void };

/** What the room's members have watched, and how far each of them came. */
export function History({ filter, onFilter }: Props) {
  const { room, me } = useWatching();
  // A history that is not there yet is drawn like an empty one.
  const rows = useStore(room.history) ?? [];
  const now = new Date(useTick());
  const { nothingAlone } = useWatchWords();
  // Counted from all the rows, whichever filter is chosen: switching to "On my own" changes the
  // sections below and leaves the figures alone.
  const counts = historyCounts(rows, me, now);
  const { leftOff, earlier } = historyGroups(rows, filter, room.leftOffOf);
  // The note needs both lists to be empty. With 0 groups left off and 3 earlier ones the sum is 3,
  // so only the "Earlier" section shows.
  const isEmpty = leftOff.length + earlier.length === 0;
  return (
    <View style={styles.parts}>
      <View style={styles.stats}>
        <WatchStat figure={String(counts.together)} label="watched together" />
        <WatchStat figure={String(counts.thisMonth)} label="this month" />
        <WatchStat figure={String(counts.unfinished)} label="unfinished" />
      </View>
      <RoomSegments items={FILTERS} value={filter} onChange={onFilter} />
      {isEmpty && <RoomNote faint>{filter === 'together' ? 'Nothing watched together yet.' : nothingAlone}</RoomNote>}
      <Section title="Pick up where you left off" groups={leftOff} filter={filter} />
      <Section title="Earlier" groups={earlier} filter={filter} />
    </View>
  );
}

type SectionProps = { title: string; groups: readonly HistoryGroup[]; filter: HistoryFilter };

function Section({ title, groups, filter }: SectionProps) {
  // Takes the title away with the list, so no heading stands over nothing.
  if (groups.length === 0) return null;
  return (
    <>
      <RoomSection title={title} top={space.g14} />
      <RoomList>
        <MotionList>
          {groups.map((group, i) => (
            <MotionRow key={group.key}>
              <HistoryRow group={group} filter={filter} last={i === groups.length - 1} />
            </MotionRow>
          ))}
        </MotionList>
      </RoomList>
    </>
  );
}

const styles = StyleSheet.create({
  parts: { gap: space.g12, marginTop: space.g18 },
  stats: { flexDirection: 'row', gap: space.g8 },
});
