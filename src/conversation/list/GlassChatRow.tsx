import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { Press } from '@/design/motion';
import { Hex, RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconTimer } from '@/ui/classic/icons';
import { Badge } from '@/ui/dev2/Badge';
import { FeelingChip } from '@/ui/dev2/FeelingChip';

type Props = {
  name: string;
  tone: ToneKey;
  uri?: string | null;
  feeling?: string;
  /** What was said last. */
  last: string;
  time: string;
  unread?: number;
  /** It is no chat yet. */
  dashed?: boolean;
  /** Its messages go after a while. */
  disappearing?: boolean;
  onPress: () => void;
};

/** A chat among others. */
export function GlassChatRow({ name, tone, uri, feeling, last, time, onPress, ...marks }: Props) {
  const { unread = 0, dashed = false, disappearing = false } = marks;
  const p = useDev2();
  const hasNew = unread > 0;
  const quiet = dashed ? p.faint : p.muted;
  const spoken = [disappearing && 'disappearing messages on', hasNew && `${unread} unread`, last, time].filter(Boolean);
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={[name, ...spoken].join(', ')}
      onPress={onPress}
      style={[styles.row, dashed && [styles.dashed, { borderColor: p.hair.dash }]]}
    >
      {!dashed && <GlassBackdrop radius={radius.lg} />}
      {dashed ? (
        <Hex size={44} height={50} letterSize={17} tone="neutral" letter={name} />
      ) : (
        <RingedHex size={44} height={50} letterSize={17} tone={tone} letter={name} uri={uri} />
      )}
      <View style={styles.words}>
        <View style={styles.title}>
          <DText
            s="row.title"
            weight={dashed ? '400' : '500'}
            color={dashed ? p.muted : p.text}
            numberOfLines={1}
            style={styles.name}
          >
            {name}
          </DText>
          {disappearing && <IconTimer size={13} color={p.faint} />}
          {feeling && !dashed && <FeelingChip word={feeling} />}
        </View>
        <DText s="last" weight={hasNew ? '500' : '400'} color={hasNew ? p.text : quiet} numberOfLines={1}>
          {last}
        </DText>
      </View>
      <View style={styles.end}>
        <DText s="small" color={hasNew ? p.accent.text : p.faint} maxFontSizeMultiplier={1.2} style={styles.time}>
          {time}
        </DText>
        {hasNew ? <Badge count={unread} large /> : !dashed && <View style={styles.noBadge} />}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    minHeight: 82,
    padding: space.cardPad,
    borderRadius: radius.lg,
    overflow: 'hidden',
  },
  dashed: { borderWidth: 1, borderStyle: 'dashed' },
  words: { flex: 1, minWidth: 0, gap: space.g4 },
  title: { flexDirection: 'row', alignItems: 'center', gap: space.g6 },
  name: { flexShrink: 1, minWidth: 0 },
  end: { alignItems: 'center', gap: space.g6 },
  time: { fontVariant: ['tabular-nums'] },
  noBadge: { height: 20 },
});
