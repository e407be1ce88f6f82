/*
 * Draws the top row of the room: the segments on one side, the choice of company on the other.
 * Both write to the room, whose segment and mode stores then draw the row again. Three tabs stand
 * for four segments, since 'together' and 'alone' are both the movies.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { RoomSegments } from '@/couples/kit/choices';
import { space } from '@/design/tokens/dev2Scales';
import { useStore } from '@/store';
import { WatchWith } from '../kit/choices';
import { useIsTogether, useWatching, useWatchWords } from './WatchContext';

/**
 * This key is no segment of the room. Pressing it shows the current mode instead, and any segment
 * other than 'schedule' and 'history' lights it up.
 */
const MOVIES = { key: 'movies', label: 'Movies' } as const;
const SCHEDULE = { key: 'schedule', label: 'Schedule' } as const;
const HISTORY = { key: 'history', label: 'History' } as const;

/** What the room shows, and with whom one watches. */
export function SegmentRow() {
  const { room, circle } = useWatching();
  const segment = useStore(room.segment);
  const mode = useStore(room.mode);
  const members = useStore(room.members);
  const isTogether = useIsTogether();
  const { withWho } = useWatchWords();
  // A circle gets no schedule tab. It gets a head count of at least 2, so a member list that is
  // still empty does not read as 0.
  const isCircle = circle !== null;
  // The segments ask for 190 at scale 1 and 285 at 1.5, and the row wraps when both halves no
  // longer fit.
  const { fontScale } = useWindowDimensions();
  return (
    <View style={styles.row}>
      <View style={[styles.segments, { flexBasis: 190 * fontScale }]}>
        <RoomSegments
          items={isCircle ? [MOVIES, HISTORY] : [MOVIES, SCHEDULE, HISTORY]}
          value={segment === 'schedule' || segment === 'history' ? segment : 'movies'}
          onChange={(key) => room.show(key === 'movies' ? mode : key)}
        />
      </View>
      <WatchWith
        together={isTogether}
        partner={withWho}
        count={isCircle ? Math.max(2, members.length) : undefined}
        onChange={(together) => void room.chooseWith(together)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'flex-end', gap: space.g10 },
  segments: { flexGrow: 1, flexShrink: 1 },
});
