/*
 * Draws the two sorts of card in a couple's memories: one for what they kept, which opens in
 * place, and one for what they did together, whose press leads elsewhere. Both share one frame and
 * one block of text, and stored photos go through `usePhoto`, which takes a path and gives the uri
 * to draw. No state lives here: the caller says whether a kept card is open and handles the
 * presses. Colours depend on the theme and so are set inline, while fixed sizes sit in the style
 * sheet.
 */
import { type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePhoto } from '@/backend/media/usePhoto';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { AsWritten } from '@/design/type/leftToRight';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import type { CoupleMemory } from '../data/memories';
import { TextAction } from '../kit/buttons';
import { PhotoBox } from '../kit/media';
import { KindTile } from '../kit/plans/kindGlyph';
import { RoomTag } from '../kit/RoomChip';
import { cardDay } from './memoryList';
import { localDay, type MemoryTrace, traceWho, traceWord } from './memoryTraces';
import { WholePhoto } from './WholePhoto';

/**
 * The prefix matches the 'media' given to `usePhoto`, so `a/b.jpg` becomes `media/a/b.jpg`.
 * Without a path there is no key at all.
 */
const cacheKeyOf = (path: string | null) => (path ? `media/${path}` : undefined);

type KeptProps = {
  memory: CoupleMemory;
  /**
   * Of the picture box. An open card with a photo ignores it and takes the photo's own ratio.
   */
  height: number;
  open: boolean;
  /** Who kept it. */
  by: string;
  onPress: () => void;
  /** For those who may. */
  onDelete?: () => void;
};

/** Something that the couple keeps. A press shows the whole of it. */
export function KeptCard({ memory, height, open: isOpen, by, onPress, onDelete }: KeptProps) {
  const { title, body, mediaPath, happenedOn } = memory;
  const { body: bodyInk } = useDev2();
  const uri = usePhoto('media', mediaPath);
  const cacheKey = cacheKeyOf(mediaPath);
  const day = cardDay(happenedOn);
  return (
    <Card>
      <Press
        accessibilityRole="button"
        accessibilityLabel={`${title}, ${day}, kept by ${by}`}
        aria-expanded={isOpen}
        onPress={onPress}
      >
        {isOpen && mediaPath ? (
          <WholePhoto uri={uri} cacheKey={cacheKey} />
        ) : (
          <PhotoBox uri={uri} cacheKey={cacheKey} style={{ height }} />
        )}
        <Words title={title} whole={isOpen} line={isOpen ? `${day} · ${by}` : day}>
          {isOpen && body ? (
            <DText s="body.sm" color={bodyInk} selectable>
              <AsWritten>{body}</AsWritten>
            </DText>
          ) : null}
        </Words>
      </Press>
      {isOpen && onDelete && (
        <View style={styles.action}>
          <TextAction label="Delete" accessibilityLabel={`Delete ${title}`} onPress={onDelete} />
        </View>
      )}
    </Card>
  );
}

type TraceProps = { trace: MemoryTrace; height: number; partnerName: string; onPress: () => void };

/**
 * Ends the spoken label, as in "Opens Plans". Looked up by a trace's source, so a new source needs
 * its entry here.
 */
const targets = { watch: 'Watch', plan: 'Plans', photo: 'the photo' };

/** Something that they did together. A press leads where it came from. */
export function TraceCard({ trace, height, partnerName, onPress }: TraceProps) {
  const word = traceWord(trace);
  const who = traceWho(trace.by, partnerName);
  const day = cardDay(localDay(trace.at));
  // `who` is null when it isn't known who did it; the filter drops it, so that no stray comma is
  // read out: "Shared photo: A photo, 5 Mar".
  const said = [`${word}: ${trace.title}`, day, who].filter(Boolean).join(', ');
  return (
    <Card>
      <Press
        accessibilityRole="button"
        accessibilityLabel={`${said}. Opens ${targets[trace.source]}`}
        onPress={onPress}
      >
        <TracePicture trace={trace} height={height} />
        <Words title={trace.title} line={[day, who].filter(Boolean).join(' · ')}>
          <RoomTag label={word} accent={trace.source === 'watch'} />
        </Words>
      </Press>
    </Card>
  );
}

function TracePicture({ trace: { thumb, title }, height }: Pick<TraceProps, 'trace' | 'height'>) {
  // Hooks must run in the same order on every render, so `usePhoto` gets null for the other kinds
  // instead of being called after the returns below.
  const path = thumb.kind === 'media' ? thumb.path : null;
  const photo = usePhoto('media', path);
  if (thumb.kind === 'glyph') return <KindTile kind={thumb.glyph} style={{ height }} />;
  // The uri is ready to draw as it stands, so neither `usePhoto` nor a cache key is involved.
  if (thumb.kind === 'web') return <PhotoBox uri={thumb.uri} label={`Picture: ${title}`} style={{ height }} />;
  return <PhotoBox uri={photo} cacheKey={cacheKeyOf(path)} label={`Photo: ${title}`} style={{ height }} />;
}

function Card({ children }: { children: ReactNode }) {
  const { raised, hair } = useDev2();
  return <View style={[styles.card, { backgroundColor: raised, borderColor: hair.base }]}>{children}</View>;
}

type WordsProps = { title: string; whole?: boolean; line: string; children?: ReactNode };

/** A tag goes over the title, the words of a memory below. */
function Words({ title, whole: isWhole = false, line, children }: WordsProps) {
  const { muted } = useDev2();
  // A closed card cuts its title at one line more than `useRoomyLine` gives; an open one has no
  // limit.
  const lines = useRoomyLine() + 1;
  return (
    <View style={styles.words}>
      {!isWhole && children}
      <DText s="label" numberOfLines={isWhole ? undefined : lines}>
        {title}
      </DText>
      <DText s="small" color={muted}>
        {line}
      </DText>
      {isWhole && children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderWidth: 1, borderRadius: radius.md, overflow: 'hidden' },
  words: { gap: 5, padding: 12, alignItems: 'flex-start' },
  action: { alignItems: 'flex-start', paddingHorizontal: 12, paddingBottom: 6 },
});
