/*
 * Shows a check-in as a card: who asks and when, the question, and a bar of answers. `Answers`
 * measures its own width after layout and from it finds one font size at which each label fits its
 * cell. If enlarged text would have to shrink for that, the cells are stacked instead. A press
 * hands the key of the answer back through `onAnswer`.
 */
import { useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { Press } from '@/design/motion';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { type } from '@/design/tokens/dev2Type';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { faceOf } from '@/design/type/face';
import { SplitHeadline } from '@/design/type/headings';
import { EmphasisCard } from '@/ui/dev2/heroCards';
import { IconFlame } from '@/ui/dev2/icons';
import { textWidth } from '../../pages/labelWidths';

type Answer = { key: string; label: string };

type Props = {
  from: { name: string; tone: ToneKey; uri: string | null };
  when: string;
  question: string;
  /** The end of the question, which stands out. */
  tail?: string;
  /**
   * The order matters: the first is drawn in the accent colour and, at normal text size, gets a
   * wider cell.
   */
  answers: readonly Answer[];
  onAnswer: (key: string) => void;
};

/** A check-in that waits for the user's answer. */
export function ThreadCheckin({ from, when, question, tail, answers, onAnswer }: Props) {
  const p = useDev2();
  return (
    <EmphasisCard style={styles.card}>
      <View style={styles.head}>
        <RingedHex size={30} height={34} letter={from.name} tone={from.tone} uri={from.uri} />
        <DText s="body.sm" weight="500" numberOfLines={1 + useRoomyLine()} style={styles.who}>
          {from.name}{' '}
          <Text style={[faceOf('400'), { color: p.theme === 'dark' ? p.faint : p.muted }]}>
            is checking in · {when}
          </Text>
        </DText>
        <View style={[styles.flame, { backgroundColor: p.accentA(0.16) }]}>
          <IconFlame color={p.accent.text} />
        </View>
      </View>
      <SplitHeadline size={30} lead={question} tail={tail} />
      <Answers answers={answers} onAnswer={onAnswer} />
    </EmphasisCard>
  );
}

/**
 * Shared by the measuring and the drawing of labels; if they differed, the computed size would no
 * longer match the text.
 */
const WEIGHT = '500';

function Answers({ answers, onAnswer }: Pick<Props, 'answers' | 'onAnswer'>) {
  const p = useDev2();
  const { fontScale } = useWindowDimensions();
  // Zero means not laid out yet; until then the labels have their usual size.
  const [width, setWidth] = useState(0);
  // Large labels share the room by their length.
  const parts = answers.map(({ label }, index) => (fontScale > 1 ? label.length : index === 0 ? 1.25 : 1));
  // Three answers at normal size make 1.25 + 1 + 1 = 3.25, so the first gets about 38% of the
  // room. With enlarged text, labels of 4 and 12 letters get a quarter and three quarters.
  const whole = parts.reduce((sum, part) => sum + part, 0);
  // What the cells share: the width less border and padding on both sides and the gaps between,
  // two for three answers. It has to agree with `styles.bar`.
  const room = width - 2 * (1 + space.g5) - (answers.length - 1) * space.g6;
  // Measured at size 1, a label's width is its width per unit of font size, so the division gives
  // the largest size that fits. A cell of 60 and a label of 5 give 12.
  const sizes = answers.map(({ label }, index) => {
    const cell = (room * (parts[index] ?? 1)) / whole - 2 * space.g2 - 1; // the last is for rounding
    return cell / textWidth(label, 'meta', { size: 1, letterSpacing: 0, weight: WEIGHT, scale: fontScale });
  });
  // The tightest label decides for all, within 1 and the usual size.
  const fitting = width > 0 ? Math.max(1, Math.min(type.meta.size, ...sizes)) : type.meta.size;
  const isStacked = fontScale > 1 && fitting < type.meta.size; // large text would shrink to what it was
  const fontSize = isStacked ? type.meta.size : fitting;
  return (
    <View
      onLayout={onLaidOut((layout) => setWidth(layout.width))}
      style={[styles.bar, isStacked && styles.stacked, { backgroundColor: p.wellSoft, borderColor: p.wellRule }]}
    >
      {answers.map(({ key, label }, index) => (
        <AnswerCell
          key={key}
          label={label}
          isFirst={index === 0}
          flex={isStacked ? undefined : (parts[index] ?? 1)}
          fontSize={fontSize}
          onPress={() => onAnswer(key)}
        />
      ))}
    </View>
  );
}

/**
 * `flex` is undefined in a stack, where cells take their height from their content and
 * `minHeight`.
 */
type CellProps = { label: string; isFirst: boolean; flex: number | undefined; fontSize: number; onPress: () => void };

function AnswerCell({ label, isFirst, flex, fontSize, onPress }: CellProps) {
  const p = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={{ top: 2, bottom: 2 }}
      onPress={onPress}
      style={[styles.cell, { flex, backgroundColor: isFirst ? p.accent.wash : p.fill }]}
    >
      <DText s="meta" weight={WEIGHT} color={isFirst ? p.accent.text : p.body} numberOfLines={1} style={{ fontSize }}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.g14 },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.g10 },
  who: { flex: 1, minWidth: 0 },
  flame: { width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  bar: { flexDirection: 'row', gap: space.g6, padding: space.g5, borderWidth: 1, borderRadius: radius.card },
  stacked: { flexDirection: 'column' },
  cell: {
    minHeight: size.segment,
    minWidth: 0,
    paddingHorizontal: space.g2,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
  },
});
