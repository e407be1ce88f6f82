import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { usePhoto } from '@/backend/media/usePhoto';
import { keyOfDate } from '@/dayKey';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconChevron } from '@/ui/dev2/icons';
import { type CoupleMemory, readMemories } from '../data/memories';
import { onThisDay } from '../data/rounds';
import { PhotoBox } from '../kit/media';

type Props = { roomId: string; onPress: () => void };

/** A memory of this day in an earlier year, the latest if there are several; nothing when there is none. */
export function OnThisDay({ roomId, onPress }: Props) {
  const p = useDev2();
  const memory = useMemoryOfToday(roomId);
  const uri = usePhoto('media', memory?.mediaPath);
  if (!memory) return null;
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

function useMemoryOfToday(roomId: string): CoupleMemory | null {
  const [found, setFound] = useState<{ roomId: string; memory: CoupleMemory | undefined } | null>(null);
  useFocusEffect(
    useCallback(() => {
      let isWanted = true;
      const today = keyOfDate(new Date());
      const take = (memories: CoupleMemory[]) =>
        isWanted && setFound({ roomId, memory: memories.find(({ happenedOn }) => onThisDay(happenedOn, today)) });
      const release = eachTimeOnline(() => readMemories(roomId).then(take, reported('couples.onThisDay')));
      return () => {
        release();
        isWanted = false;
      };
    }, [roomId]),
  );
  return (found?.roomId === roomId && found.memory) || null;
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
