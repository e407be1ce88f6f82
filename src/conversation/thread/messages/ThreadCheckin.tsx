import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { Press } from '@/design/motion';
import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { SplitHeadline } from '@/design/type/headings';
import { useFittingLine } from '@/platform/fittingLine';
import { EmphasisCard } from '@/ui/dev2/cards';
import { IconFlame } from '@/ui/dev2/icons';

type Answer = { key: string; label: string };

type Props = {
  from: { name: string; tone: ToneKey; uri: string | null };
  when: string;
  question: string;
  /** The end of the question, which stands out. */
  tail?: string;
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
        <DText s="body.sm" weight="500" numberOfLines={2} style={styles.who}>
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
      <View style={[styles.bar, { backgroundColor: p.wellSoft, borderColor: p.wellRule }]}>
        {answers.map(({ key, label }, index) => (
          <AnswerCell key={key} label={label} isFirst={index === 0} onPress={() => onAnswer(key)} />
        ))}
      </View>
    </EmphasisCard>
  );
}

type CellProps = { label: string; isFirst: boolean; onPress: () => void };

function AnswerCell({ label, isFirst, onPress }: CellProps) {
  const p = useDev2();
  const { fontScale } = useWindowDimensions();
  // Large labels fill their cells, and get letters of one size when each has the room that it needs.
  const flex = fontScale > 1 ? label.length : isFirst ? 1.25 : 1;
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={[styles.cell, { flex, backgroundColor: isFirst ? p.accent.wash : p.fill }]}
    >
      <DText s="meta" weight="500" color={isFirst ? p.accent.text : p.body} {...useFittingLine()}>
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
  cell: {
    height: size.segment,
    minWidth: 0,
    paddingHorizontal: space.g6,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
  },
});
