/*
 * Draws one chat message: the bubble, its reactions, and a line with the time and the readers.
 * `Bubble` decides whether the sender's face and name stand beside it, `Body` draws the bubble
 * itself around a text or other content, and `Meta` the line below. Colours come from the theme,
 * which also says whether this is a couples room.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { MessageIn } from '@/design/motion';
import { Hex, RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { toneName } from '@/design/tokens/dev2People';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { heldMenu } from '@/platform/keys/heldMenu';
import type { Person, Reader } from './person';

/**
 * In milliseconds, shorter than React Native's usual 500.
 */
export const HOLD_MS = 280;
/**
 * Readers past this number are left out without a sign: of eight, the first six show.
 */
const MOST_READERS = 6;

export type BubbleProps = {
  mine?: boolean;
  /** Who sent it, where that isn't clear from the chat. */
  sender?: Person | null;
  /** Only the first of a run shows its sender; the others keep the room free. */
  showSender?: boolean;
  /** Stands under the bubble, with whoever has read it. */
  meta?: string;
  /** It wasn't sent, as `meta` says. */
  hasFailed?: boolean;
  /**
   * They stand in the line of `meta`, so without a `meta` none of them show.
   */
  readers?: readonly Reader[];
  /** Arrived while the chat was open. */
  fresh?: boolean;
  /** Hang on the bubble's lower edge. */
  reactions?: ReactNode;
};

type Props = BubbleProps & {
  /** Names what `children` belong to: who sent it, what it is, and when. */
  label?: string;
  /**
   * Ignored when there are `children`.
   */
  text?: string;
  /** Stands in place of the text. */
  children?: ReactNode;
  /**
   * A single glyph on the bubble's lower right corner, apart from `reactions`, which follow below
   * the bubble.
   */
  reaction?: string;
  onLongPress?: () => void;
};

/** A message. A couples room needs no names or faces. */
export function Bubble({ mine = false, sender, showSender = true, fresh = false, ...props }: Props) {
  // Whatever isn't taken out by name here or above ends up in `body` and goes on to `Body`, so a
  // new prop for the outer layout has to be named in one of the two places.
  const { meta, hasFailed = false, readers, reactions, ...body } = props;
  const p = useDev2();
  // Shared by both layouts below, which differ in what stands around it.
  const message = (
    <>
      <Body {...body} mine={mine} />
      {reactions}
      {meta ? <Meta text={meta} hasFailed={hasFailed} readers={readers} /> : null}
    </>
  );
  // Without a sender to show, the message is a plain column and `showSender` has no effect. One's
  // own stands at the right edge.
  if (mine || !sender || p.room) {
    return (
      <MessageIn fresh={fresh} mine={mine} style={[styles.column, mine && styles.own]}>
        {message}
      </MessageIn>
    );
  }
  // The name is written above the bubble; the other fields are handed to the hexagon as its props.
  const { name, ...face } = sender;
  // Where the face is left out, an empty view of the same width, 32, takes its place, so that the
  // bubbles of a run stay in line.
  return (
    <MessageIn fresh={fresh} style={styles.row}>
      {showSender ? <RingedHex size={32} height={36} letterSize={12} {...face} /> : <View style={styles.noFace} />}
      <View style={[styles.column, styles.beside]}>
        {showSender && (
          <DText s="small" weight="500" color={toneName(sender.tone, p)} numberOfLines={1} style={styles.name}>
            {name}
          </DText>
        )}
        {message}
      </View>
    </MessageIn>
  );
}

type BodyProps = Pick<Props, 'label' | 'text' | 'children' | 'reaction' | 'onLongPress'> & { mine: boolean };

/**
 * Without a `label` the bubble is announced as text; with one it is a group under that name. The
 * bubble's text colour is set for `text` alone, so `children` have to bring colours that suit both
 * backgrounds.
 */
function Body({ label, text, children, reaction, onLongPress, mine }: BodyProps) {
  const p = useDev2();
  return (
    <Pressable
      accessible={!children} // controls inside have to be reached one by one
      {...(label === undefined ? { accessibilityRole: 'text' } : { role: 'group', accessibilityLabel: label })}
      accessibilityHint={onLongPress && 'Hold for options'}
      delayLongPress={HOLD_MS}
      {...heldMenu(onLongPress)}
      style={[
        styles.bubble,
        mine ? styles.ownCorner : styles.othersCorner,
        { backgroundColor: mine ? p.bubbleOut : p.bubbleIn },
        !mine && p.theme === 'light' && !p.room && { borderWidth: 1, borderColor: p.hair.base }, // white on white
        children ? styles.holding : styles.written,
        reaction ? styles.overReaction : null,
      ]}
    >
      {children ?? (
        <DText s="bubble" color={mine ? p.bubbleOutText : p.bubbleInText}>
          {text}
        </DText>
      )}
      {reaction ? <Reaction glyph={reaction} /> : null}
    </Pressable>
  );
}

/**
 * Filled with the page's colour, so that it stands out from the bubble whose edge it overlaps.
 */
function Reaction({ glyph }: { glyph: string }) {
  const p = useDev2();
  const borderColor = p.room ? p.hair.base : p.hair.strong;
  return (
    <View style={[styles.reaction, { backgroundColor: p.page, borderColor }]}>
      <DText s="small" color={p.accent.text}>
        {glyph}
      </DText>
    </View>
  );
}

type MetaProps = Pick<Props, 'readers'> & { text: string; hasFailed: boolean };

/**
 * A failed message takes the warning colour in either theme. The small faces are hidden from
 * screen readers, which get the text alone.
 */
function Meta({ text, hasFailed, readers = [] }: MetaProps) {
  const p = useDev2();
  const usual = p.theme === 'dark' ? p.fainter : p.muted;
  return (
    <View style={styles.meta}>
      <DText s="time" color={hasFailed ? p.warning : usual}>
        {text}
      </DText>
      {readers.length > 0 && (
        <View aria-hidden style={styles.readers}>
          {readers.slice(0, MOST_READERS).map(({ id, ...face }) => (
            <Hex key={id} size={14} height={16} letterSize={6} {...face} />
          ))}
        </View>
      )}
    </View>
  );
}

/**
 * The smaller radius of the one corner that points to the sender's side: bottom right for one's
 * own, bottom left for others.
 */
const tail = 6;

/**
 * Some numbers belong together: `noFace` is as wide as the ringed face, and `overReaction` leaves
 * below the bubble the 10 by which `reaction` hangs out of it. Change one and the other has to
 * follow.
 */
const styles = StyleSheet.create({
  column: { alignItems: 'flex-start', gap: 4 },
  own: { alignItems: 'flex-end' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  noFace: { width: 32 },
  beside: { flexShrink: 1 },
  name: { paddingLeft: 4 },
  bubble: { maxWidth: 250, borderRadius: radius.bubble },
  ownCorner: { borderBottomRightRadius: tail },
  othersCorner: { borderBottomLeftRadius: tail },
  written: { paddingVertical: 11, paddingHorizontal: 15 },
  holding: { paddingVertical: 10, paddingLeft: 10, paddingRight: 14 },
  overReaction: { marginBottom: 10 },
  reaction: {
    position: 'absolute',
    right: -6,
    bottom: -10,
    paddingVertical: 1,
    paddingHorizontal: 6,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  meta: { flexDirection: 'row', alignItems: 'center', gap: 4, marginHorizontal: 4 },
  readers: { flexDirection: 'row', gap: 2 },
});
