/*
 * Draws one group of the history: a picture with title and source, a line for each person's
 * viewing, and buttons to play it again or delete it. The rows of a group are about the same item,
 * so what one of them lacks is looked for in the others and then in the details the room has
 * found. Entry turns a single row into a sentence and a progress line, and shares progressOf with
 * the picture above.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { PillAction, TextAction } from '@/couples/kit/buttons';
import { ProgressLine, ProgressThumb } from '@/couples/kit/media';
import { RoomTag } from '@/couples/kit/RoomChip';
import { MediaRow } from '@/couples/kit/rows';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useStore } from '@/store';
import type { WatchHistoryEntry } from '../data/sessions';
import { type HistoryFilter, type HistoryGroup, watchedAt } from '../rules/historyGroups';
import { clockOfSeconds, itemTitle } from '../rules/items';
import { useWatching, useWatchWords } from './WatchContext';

type Props = {
  group: HistoryGroup;
  filter: HistoryFilter;
  /** Of its list. */
  last: boolean;
};

/** One thing that was watched: by whom, when and how far, and the ways to watch it again. */
export function HistoryRow({ group: { key, item, rows }, filter, last }: Props) {
  const { hair, muted } = useDev2();
  const { room, me } = useWatching();
  // Details are kept under the same key as the group. They may be missing, which is why each use
  // below is optional.
  const found = useStore(room.details).get(key);
  const mayControl = useStore(room.mayControl);
  const words = useWatchWords();
  // The first row of the user's own, if there is one. The delete action appears only with it and
  // passes its id alone, so the rows of others are not touched.
  const mine = rows.find(({ userId }) => userId === me);
  // The first title that is not empty wins: the group's item, any row's item, the found details,
  // then itemTitle. With '||' an empty string counts as missing, where '??' would keep it and
  // leave the row without a name.
  const title = item.title || rows.find((row) => row.item.title)?.item.title || found?.title || itemTitle(item);
  const picture = rows.find(({ thumbnail }) => thumbnail)?.thumbnail ?? found?.thumbnail;
  // Only a YouTube item has a name to fall back on. For any other source this ends as null, and
  // the line under the title is left out.
  const source =
    rows.find(({ sourceName }) => sourceName)?.sourceName ??
    found?.sourceName ??
    (item.source === 'youtube' ? 'YouTube' : null);
  // The picture shows the user's own progress before anybody else's. A group without rows gives
  // undefined, which the check at the thumb allows for.
  const shown = mine ?? rows[0];
  return (
    <View style={!last && [styles.ruled, { borderColor: hair.base }]}>
      <MediaRow
        last
        thumb={
          <View style={styles.picture}>
            <ProgressThumb uri={picture} progress={shown && progressOf(shown)} />
          </View>
        }
        title={title}
        sub={
          source && (
            <DText s="small" color={muted} numberOfLines={1}>
              {source}
            </DText>
          )
        }
      />
      <View style={styles.entries}>
        {rows.map((row) => (
          <Entry key={row.id} row={row} filter={filter} />
        ))}
      </View>
      <View style={styles.actions}>
        {mayControl && (
          <PillAction
            label={words.forAll}
            accessibilityLabel={words.forAllLabel(title)}
            onPress={() => room.forBoth(item)}
          />
        )}
        <PillAction
          label="Play on my own"
          accessibilityLabel={`Play ${title} on your own`}
          onPress={() => room.pick(item, false)}
        />
      </View>
      {mine && (
        <View style={styles.forget}>
          <TextAction label="Delete from history" onPress={() => void room.forget(mine.id)} />
        </View>
      )}
    </View>
  );
}

/**
 * A share of the whole: 30 seconds of 120 give 0.25. A finished row, an unknown duration and a
 * duration of 0 all give null, so nothing is divided by zero. A position of 0 gives 0, which Entry
 * still draws as a line.
 */
const progressOf = ({ position, duration, finished }: WatchHistoryEntry): number | null =>
  duration && !finished ? position / duration : null;

/**
 * Gives a day such as "5 Mar", without the year and in the phone's own time zone.
 */
const dayOf = (time: number) => new Date(time).toLocaleDateString('en-GB', { day: 'numeric', month: 'short' });

/**
 * Builds one sentence from who, how, when and how far, such as "You watched it together, 5 Mar, to
 * the end". The day comes from watchedAt for the chosen filter, or from the row's last update if
 * that has none.
 */
function Entry({ row, filter }: { row: WatchHistoryEntry; filter: HistoryFilter }) {
  const { body } = useDev2();
  const { room, me, circle } = useWatching();
  const members = useStore(room.members);
  const isTogether = filter === 'together';
  const stranger = circle === null ? 'Your partner' : 'Someone';
  const isMine = row.userId === me;
  // A member who has left the list, or whose name is empty, becomes "Your partner" in a room for
  // two and "Someone" in a circle.
  const who = isMine ? 'You' : members.find(({ userId }) => userId === row.userId)?.name || stranger;
  const length = row.duration === null ? '' : ` of ${clockOfSeconds(row.duration)}`;
  const extent = row.finished ? 'to the end' : `to ${clockOfSeconds(row.position)}${length}`;
  const how = isTogether ? 'together' : isMine ? 'on your own' : 'on their own';
  const progress = progressOf(row);
  // The basis of the text grows with the font, 180 at scale 1 and 270 at 1.5, so that large text
  // wraps below the tag and is not squeezed beside it. Above scale 1 the limit of two lines goes
  // too, or the sentence would be cut off.
  const { fontScale } = useWindowDimensions();
  const lines = fontScale > 1 ? undefined : 2;
  return (
    <View style={styles.entry}>
      <View style={styles.line}>
        <RoomTag label={isTogether ? 'Together' : 'On my own'} accent={isTogether} />
        <DText
          s="small"
          tabular
          color={body}
          numberOfLines={lines}
          style={[styles.said, { flexBasis: 180 * fontScale }]}
        >
          {`${who} watched it ${how}, ${dayOf(watchedAt(row, filter) ?? row.updatedAt)}, ${extent}`}
        </DText>
      </View>
      {progress !== null && <ProgressLine progress={progress} />}
    </View>
  );
}

const styles = StyleSheet.create({
  ruled: { borderBottomWidth: 1 },
  picture: { alignSelf: 'flex-start' },
  actions: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: space.g8,
    paddingHorizontal: space.g14,
    paddingBottom: space.g12,
  },
  forget: { flexDirection: 'row', paddingHorizontal: space.g14, paddingBottom: space.g6 },
  entries: { gap: space.g10, paddingHorizontal: space.g14, paddingBottom: space.g12 },
  entry: { gap: space.g4 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: space.g6 },
  said: { flexGrow: 1, flexShrink: 1 },
});
