/*
 * Shows a card above the chat when a memory's date matches today. The card is drawn from the list
 * kept on the phone, while a read at each focus only writes a fresh list under the same name. Both
 * sides share the name `memories:<roomId>`, and both hold the three fields of `Known`. A failed
 * read is reported and leaves the kept list as it was.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { usePhoto } from '@/backend/media/usePhoto';
import { fieldsOf, textOf } from '@/backend/models/fields';
import { keyOfDate } from '@/dayKey';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTick } from '@/design/theme/useTick';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { noteLastList, useLastList } from '@/rooms/cache/useLastList';
import { IconChevron } from '@/ui/dev2/icons';
import { type CoupleMemory, readMemories } from '../data/memories';
import { onThisDay } from '../data/rounds';
import { PhotoBox } from '../kit/media';

type Props = { roomId: string; onPress: () => void };

/** A memory of this day in an earlier year, the latest if there are several; nothing when there is none. */
export function OnThisDay({ roomId, onPress }: Props) {
  const p = useDev2();
  const memory = useMemoryOfToday(roomId);
  // Called before the early return, and therefore with a path that may be undefined, because hooks
  // must run in the same order at every render.
  const uri = usePhoto('media', memory?.mediaPath);
  if (!memory) return null;
  // The date begins with its year: `2021-06-03` gives `2021`.
  const year = memory.happenedOn.slice(0, 4);
  return (
    <View style={[styles.place, p.theme === 'dark' && { backgroundColor: p.page } /* as above and below it */]}>
      <Press
        accessibilityRole="button"
        accessibilityLabel={`On this day, ${year}: ${memory.title}. Open Memories`}
        onPress={onPress}
        style={[styles.card, { backgroundColor: p.raised, borderColor: p.hair.base }]}
      >
        <PhotoBox
          uri={uri}
          cacheKey={memory.mediaPath ? `media/${memory.mediaPath}` : undefined}
          style={styles.photo}
        />
        <View style={styles.words}>
          <DText s="kicker" color={p.kickerInk}>
            On this day · {year}
          </DText>
          <DText s="row.title" numberOfLines={1}>
            {memory.title}
          </DText>
        </View>
        <IconChevron size={16} color={p.faint} />
      </Press>
    </View>
  );
}

/**
 * Just what the card needs; `storedMemory` has to read back the same fields that `take` writes.
 */
type Known = Pick<CoupleMemory, 'title' | 'happenedOn' | 'mediaPath'>;

/** From what the phone knows as the chat comes to the front: a card that came later would push the chat down. */
function useMemoryOfToday(roomId: string): Known | undefined {
  const name = `memories:${roomId}`;
  // Today comes from the tick and not from the mount, so a chat left open past midnight can move
  // on to the next day's memory.
  const today = keyOfDate(new Date(useTick()));
  useFocusEffect(
    useCallback(() => {
      // A read under way can't be called back. Once the screen loses focus or the room changes,
      // this flag makes `take` drop the late answer instead of noting it.
      let isWanted = true;
      const take = (memories: CoupleMemory[]) =>
        isWanted &&
        noteLastList(
          name,
          memories.map(({ title, happenedOn, mediaPath }) => ({ title, happenedOn, mediaPath })),
        );
      const release = eachTimeOnline(() => readMemories(roomId).then(take, reported('couples.onThisDay')));
      return () => {
        release();
        isWanted = false;
      };
    }, [roomId, name]),
  );
  // The first match wins, so the order in which the memories were noted decides between several
  // years.
  return useLastList(name, storedMemory)?.find(({ happenedOn }) => onThisDay(happenedOn, today));
}

/**
 * Checks one stored entry, whose shape can't be taken for granted. Without a title or a date there
 * is nothing to show or to match, so the entry gives null; a missing photo path is allowed, and
 * the card then has no cache key.
 */
function storedMemory(stored: unknown): Known | null {
  const fields = fieldsOf(stored);
  const [title, happenedOn] = [textOf(fields.title), textOf(fields.happenedOn)];
  return title && happenedOn ? { title, happenedOn, mediaPath: textOf(fields.mediaPath) } : null;
}

const styles = StyleSheet.create({
  place: { paddingHorizontal: space.gutter, paddingBottom: space.g8 },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 10,
    paddingRight: 14,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  photo: { width: 52, height: 52, borderRadius: radius.tile },
  words: { flex: 1, minWidth: 0, gap: 2 },
});
