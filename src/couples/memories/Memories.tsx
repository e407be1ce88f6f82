/*
 * Shows the couple's kept memories and the traces of what they did together as one list, grouped
 * by year in two columns. useMemories brings both sources, mergeMemories joins and filters them,
 * and useMoreAtEnd limits how many are drawn until the user scrolls on. The limit is applied
 * before byYear, so a year may at first show just some of its cards. A press opens a kept memory
 * in place, while a trace leads to the film, plan or photo it came from.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePhoto } from '@/backend/media/usePhoto';
import { type DayKey, keyOfDate } from '@/dayKey';
import { useOpenFromHistory } from '@/details/kit/useOpenFromHistory';
import { useMoreAtEnd } from '@/details/media/useMoreAtEnd';
import { MotionList, MotionRow } from '@/design/motion/MotionList';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTick } from '@/design/theme/useTick';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import type { PlanView } from '@/plans/couple/planView';
import type { Room, RoomPerson } from '@/rooms/room';
import type { CoupleMemory } from '../data/memories';
import { onThisDay } from '../data/rounds';
import { RoomButton } from '../kit/buttons';
import { RoomEmphasis, RoomSection } from '../kit/cards';
import { RoomError, RoomNote, RoomSkeleton } from '../kit/feedback';
import { PhotoBox } from '../kit/media';
import { PickPill } from '../kit/plans/pieces';
import { memoryTile, roomType } from '../kit/plans/sizes';
import { RoomBody } from '../kit/RoomScreen';
import { useCouple } from '../room/CoupleContext';
import { KeptCard, TraceCard } from './cards';
import { byYear, emptyLine, type MemoryEntry, type MemoryFilter, mergeMemories } from './memoryList';
import type { MemoryTrace } from './memoryTraces';
import { useMemories } from './useMemories';

type Props = {
  /** What stays free below the list. */
  bottom?: number;
  /** Opens what the two have watched. */
  onOpenWatch?: () => void;
  /**
   * Without a handler, pressing a plan's card does nothing; the same holds for onOpenWatch.
   */
  onOpenPlan?: (view: PlanView) => void;
};

/** What the couple keeps, among what they did together, year by year. */
export function Memories(props: Props) {
  // Nothing is drawn until both the room and the partner are there, so Place can rely on them
  // without checks.
  const { room, partner } = useCouple();
  return room && partner && <Place {...props} room={room} partner={partner} />;
}

/**
 * In the order of the pills. The label is also spoken in lower case, as in "Show photos only", so
 * it has to fit that sentence.
 */
const filters: readonly { key: MemoryFilter; label: string }[] = [
  { key: 'all', label: 'All' },
  { key: 'kept', label: 'Kept' },
  { key: 'watch', label: 'Watched' },
  { key: 'plan', label: 'Plans' },
  { key: 'photo', label: 'Photos' },
];

function Place({ room, partner, bottom, onOpenWatch, onOpenPlan }: Props & { room: Room; partner: RoomPerson }) {
  const { me, myName } = useCouple();
  const ids = { me: me ?? '', memberId: room.memberId ?? '' };
  const { kept, together, error, forget } = useMemories(room.id, ids);
  const [filter, setFilter] = useState<MemoryFilter>('all');
  // One id for the whole list: opening a card closes the one that was open before.
  const [openId, setOpenId] = useState<string | null>(null);
  const openPhoto = useOpenFromHistory(room.id, together?.messages ?? null);

  // A source still on its way counts as empty, so whatever has arrived is shown while the skeleton
  // stands for the rest.
  const entries = mergeMemories(kept ?? [], together?.traces ?? [], filter);
  const more = useMoreAtEnd(entries.length);
  // null means not loaded yet, while an empty list means there is nothing. The note for an empty
  // list depends on telling them apart.
  const isLoading = kept === null || together === null;
  // Taken from the tick instead of being fixed when the screen opens, so a screen left open can
  // move on to the next day.
  const today = keyOfDate(new Date(useTick()));
  // Searches all kept memories whatever the filter, and shows the first match alone if several
  // share the day.
  const returned = kept?.find(({ happenedOn }) => onThisDay(happenedOn, today));

  function open({ open: target }: MemoryTrace) {
    if (target.kind === 'watch') onOpenWatch?.();
    else if (target.kind === 'plan') onOpenPlan?.(target.view);
    else openPhoto(target.messageId);
  }

  // Draws either kind of entry at the height its place in the column calls for.
  const cardOf = (entry: MemoryEntry, height: number) => {
    if (entry.kind === 'trace') {
      const { trace } = entry;
      return <TraceCard trace={trace} height={height} partnerName={partner.name} onPress={() => open(trace)} />;
    }
    const { memory } = entry;
    // Decides both the name on the card and whether it can be deleted: the partner's memories get
    // no onDelete.
    const isMine = memory.author === me;
    const isOpen = memory.id === openId;
    // After a deletion the open id is cleared only when forget reports that the memory is gone; if
    // that failed, the card stays open.
    return (
      <KeptCard
        memory={memory}
        height={height}
        open={isOpen}
        by={isMine ? myName : partner.name}
        onPress={() => setOpenId(isOpen ? null : memory.id)}
        onDelete={isMine ? () => void forget(memory).then((isGone) => isGone && setOpenId(null)) : undefined}
      />
    );
  };

  // Within a year, cards go left and right in turn: of five, 0, 2 and 4 stand left, 1 and 3 right.
  // The inner index starts again in each column, so the left one runs tall, short, tall and the
  // right one short, tall, which staggers the rows. An error hides both the skeleton and the empty
  // note, since neither would be true then. Traces that failed in part add a note and leave the
  // cards in place.
  return (
    <RoomBody bottom={bottom} onScroll={more.onScroll} gap={12}>
      {returned && <Returned memory={returned} today={today} />}
      <RoomButton label="+ Add a memory" onPress={() => router.navigate('/couples/memory')} />
      <View style={styles.filters}>
        {filters.map(({ key, label }) => (
          <PickPill
            key={key}
            label={label}
            accessibilityLabel={key === 'all' ? 'Show all memories' : `Show ${label.toLowerCase()} only`}
            picked={key === filter}
            onPress={() => setFilter(key)}
          />
        ))}
      </View>
      {error && <RoomError>{error}</RoomError>}
      {together?.failed && (
        <RoomNote>Some of what you did together didn't load. Open Memories again to try again.</RoomNote>
      )}
      {isLoading && !error && <RoomSkeleton rows={2} label="Loading your memories" />}
      {!isLoading && !error && entries.length === 0 && <RoomNote>{emptyLine(filter)}</RoomNote>}
      {byYear(entries.slice(0, more.shown)).map(({ year, entries: cards }) => (
        <View key={year}>
          <RoomSection title={year} top={8} />
          <View style={styles.columns}>
            {[0, 1].map((side) => (
              <View key={side} style={styles.column}>
                <MotionList>
                  {cards
                    .filter((_card, i) => i % 2 === side)
                    .map((card, i) => (
                      <MotionRow key={card.key}>
                        {cardOf(card, i % 2 === side ? memoryTile.tall : memoryTile.short)}
                      </MotionRow>
                    ))}
                </MotionList>
              </View>
            ))}
          </View>
        </View>
      ))}
    </RoomBody>
  );
}

/** A memory whose day it is again. */
function Returned({ memory, today }: { memory: CoupleMemory; today: DayKey }) {
  // Expects a memory already matched to today by onThisDay; it doesn't compare the days itself.
  const { muted } = useDev2();
  const lines = useRoomyLine() + 1;
  const { title, mediaPath, happenedOn } = memory;
  const uri = usePhoto('media', mediaPath);
  // A day key begins with its four-digit year, so text is enough here and no Date can shift it by
  // a time zone.
  const year = happenedOn.slice(0, 4);
  // Whole calendar years suffice because the day has come round again: 2022 seen in 2025 gives "3
  // years ago today", and a difference of 1 gets words of its own.
  const years = Number(today.slice(0, 4)) - Number(year);
  return (
    <RoomEmphasis look="today">
      <View style={styles.returned}>
        <PhotoBox uri={uri} cacheKey={mediaPath ? `media/${mediaPath}` : undefined} style={styles.day} />
        <View style={styles.words}>
          <Kicker>On this day, {year}</Kicker>
          <DText weight="600" numberOfLines={lines} style={roomType.title18}>
            {title}
          </DText>
          <DText s="small" color={muted}>
            {years === 1 ? 'One year ago today' : `${years} years ago today`}
          </DText>
        </View>
      </View>
    </RoomEmphasis>
  );
}

/**
 * In a browser a flex child won't shrink below its content unless minWidth is 0. Without it a long
 * title could push the columns to unequal widths or run out of the card.
 */
const styles = StyleSheet.create({
  filters: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  columns: { flexDirection: 'row', gap: 12, marginTop: 10 },
  column: { flex: 1, minWidth: 0, gap: 12 },
  returned: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  day: { width: memoryTile.day, height: memoryTile.day, borderRadius: radius.tile },
  words: { flex: 1, minWidth: 0, gap: 4 },
});
