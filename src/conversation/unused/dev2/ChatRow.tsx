/*
 * Draws one chat as a card with a picture, the name, the last message, the time and an unread
 * badge. A dashed card, for what is not a chat yet, swaps the ringed picture for a plain one,
 * leaves out the feeling and uses fainter ink. The row is one button with a joined spoken label;
 * when voice is given, Listen adds a second button below it. Nothing is stored here: presses and
 * playback go to the caller's callbacks.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { Hex, RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { shadow } from '@/design/tokens/dev2Shadows';
import { alpha } from '@/design/tokens/colourMaths';
import { toneName } from '@/design/tokens/dev2People';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Badge } from '@/ui/dev2/Badge';
import { FeelingChip } from '@/ui/dev2/FeelingChip';
import type { Person } from '../../base/person';
import { Waveform } from '../../base/Waveform';

/**
 * Of 30 bars the first 12 are drawn; a shorter list is drawn whole.
 */
const MOST_BARS = 12;

/**
 * Listen only shows progress and playing, so onToggle has to change them at the caller for the
 * button to switch.
 */
type VoicePreview = { bars: readonly number[]; progress: number; playing: boolean; onToggle: () => void };

type Props = Person & {
  feeling?: string | null;
  feelingLabel?: string;
  /** The last message. */
  last: string;
  time: string;
  /**
   * Left out or zero, the row counts as read and gets a spacer in place of the badge.
   */
  unread?: number;
  live?: boolean;
  /** The last message, when it can be heard right here. */
  voice?: VoicePreview;
  /** Not a chat yet. */
  dashed?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
};

/** A chat in a list of them. */
export function ChatRow({ name, last, time, unread = 0, dashed = false, voice, ...props }: Props) {
  const { tone, live, feeling, feelingLabel, onPress, onLongPress } = props;
  const p = useDev2();
  // Both kinds of picture get the same measures, so names line up between dashed and plain rows.
  // The width of 44 appears again in the left margin of the listen style, and the two must change
  // together.
  const face = { size: 44, height: 50, letterSize: 17, letter: props.letter, uri: props.uri };
  // When false it also drops out of the spoken label, where filter(Boolean) removes it: a read
  // chat is spoken as "Ada, See you, 10:02".
  const isNew = unread > 0;
  // Used for the last message of a read chat only; an unread one takes the full text colour, even
  // when dashed.
  const quiet = dashed ? p.faint : p.muted;
  return (
    <View
      style={[
        styles.card,
        dashed
          ? [styles.dashed, { borderColor: p.hair.dash }]
          : { backgroundColor: p.raised, boxShadow: shadow.edge(p) },
      ]}
    >
      <Press
        onPress={onPress}
        onLongPress={onLongPress}
        accessibilityRole="button"
        accessibilityLabel={[name, isNew && `${unread} unread`, last, time].filter(Boolean).join(', ')}
        style={[styles.row, dashed && styles.inBorder]}
      >
        {dashed ? <Hex {...face} /> : <RingedHex {...face} tone={tone} dot={live} />}
        <View style={styles.words}>
          <View style={styles.named}>
            <DText
              s="row.title"
              weight={dashed ? '400' : '500'}
              color={dashed ? p.muted : p.text}
              numberOfLines={1}
              style={styles.name}
            >
              {name}
            </DText>
            {feeling && !dashed ? <FeelingChip word={feeling} label={feelingLabel} /> : null}
          </View>
          <DText s="last" weight={isNew ? '500' : '400'} color={isNew ? p.text : quiet} numberOfLines={1}>
            {last}
          </DText>
        </View>
        <View style={styles.end}>
          <DText s="small" tabular color={isNew ? p.accent.text : p.faint}>
            {time}
          </DText>
          {isNew ? <Badge count={unread} large /> : <View style={styles.noBadge} />}
        </View>
      </Press>
      {voice && <Listen {...voice} ink={toneName(tone, p)} />}
    </View>
  );
}

/** Stands beside the row's own button, because a screen reader would not find one inside another. */
function Listen({ bars, progress, playing, onToggle, ink }: VoicePreview & { ink: string }) {
  // The spoken label names what a press will do, so it changes with playing, as the visible word
  // does.
  return (
    <Press
      onPress={onToggle}
      hitSlop={8}
      accessibilityRole="button"
      accessibilityLabel={playing ? 'Pause voice message' : 'Play voice message'}
      style={styles.listen}
    >
      <Waveform bars={bars.slice(0, MOST_BARS)} progress={progress} colour={ink} rest={alpha(ink, 0.4)} width={2} />
      <DText s="micro" color={ink}>
        {playing ? 'Pause' : 'Play'}
      </DText>
    </Press>
  );
}

/**
 * The dashed border takes 1 of its own, so that row pads 13 and its content still starts 14 from
 * the card's edge.
 */
const inset = 14;
/**
 * Also part of the left margin of the listen style: 14 + 44 + 12 = 70, where the words above it
 * begin.
 */
const gap = 12;

/**
 * The spacer noBadge keeps 20 under the time in a read row. The top margin of -6 pulls the listen
 * button into the row's bottom padding, leaving 8 of the 14 between them.
 */
const styles = StyleSheet.create({
  card: { borderRadius: radius.card },
  dashed: { borderWidth: 1, borderStyle: 'dashed' },
  row: { flexDirection: 'row', alignItems: 'center', gap, padding: inset },
  inBorder: { padding: inset - 1 },
  words: { flex: 1, gap: 3 },
  named: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1 },
  end: { alignItems: 'flex-end', gap: 4 },
  noBadge: { height: 20 },
  listen: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 8,
    marginTop: -6,
    marginLeft: inset + 44 + gap,
    marginBottom: inset,
  },
});
