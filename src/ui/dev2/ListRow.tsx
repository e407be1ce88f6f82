import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { IconChevron } from './icons';

type Props = {
  title: string;
  sub?: string;
  icon?: ReactNode;
  /** The icon stands on the accent's wash. */
  accent?: boolean;
  /** A few words at the end, such as what is set now. */
  value?: string;
  /** Stands in place of the chevron. */
  trailing?: ReactNode;
  /** What a screen reader says for it. */
  trailingSaid?: string | null;
  onPress?: () => void;
  danger?: boolean;
  dim?: boolean;
};

export function ListRow({ onPress, dim = false, ...content }: Props) {
  const palette = useDev2();
  const { title, sub, value, trailingSaid } = content;
  const style = [styles.row, dim && styles.dim];
  if (!onPress) {
    return (
      <View style={style}>
        <Content {...content} />
      </View>
    );
  }
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={[title, sub, trailingSaid].filter(Boolean).join(', ')}
      accessibilityValue={value ? { text: value } : undefined}
      android_ripple={{ color: palette.over(0.06) }}
      onPress={onPress}
      style={style}
    >
      <Content {...content} isPressable />
    </Pressable>
  );
}

type ContentProps = Omit<Props, 'onPress' | 'dim'> & { isPressable?: boolean };

function Content({ title, sub, icon, accent, value, trailing, danger, isPressable }: ContentProps) {
  const palette = useDev2();
  const lines = useRoomyLine();
  return (
    <>
      {icon ? (
        <View style={[styles.tile, { backgroundColor: accent ? palette.accent.wash2 : palette.tile }]}>{icon}</View>
      ) : null}
      <View style={styles.words}>
        <DText s="row.title" numberOfLines={lines} color={danger ? palette.warning : palette.text}>
          {title}
        </DText>
        {sub ? (
          <DText s="meta" color={palette.muted}>
            {sub}
          </DText>
        ) : null}
      </View>
      {value ? (
        <DText s="meta" color={palette.faint} numberOfLines={1} style={styles.value}>
          {value}
        </DText>
      ) : null}
      {trailing ?? (isPressable && <IconChevron size={16} color={palette.faint} />)}
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    minHeight: 44,
    paddingVertical: space.rowPadY,
    paddingHorizontal: space.rowPadX,
  },
  dim: { opacity: 0.6 },
  tile: {
    width: size.rowIcon,
    height: size.rowIcon,
    borderRadius: radius.tile,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
  value: { flexShrink: 1, maxWidth: '50%' },
});
