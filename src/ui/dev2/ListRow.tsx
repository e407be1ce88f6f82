/*
 * Draws one row of a list by filling in Row with a title, a line below it, an icon on a tile and
 * something at the end. What stands at the end is made up of `value` and either `trailing` or a
 * chevron. The spoken label is put together separately, since `trailing` can be any node and
 * brings no words of its own.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import type { PressableProps } from '@/design/motion/AnsweringPressable';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { Row } from '../parts/Row';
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
  /**
   * Only fades the row; it can still be pressed.
   */
  dim?: boolean;
};

export function ListRow({ title, sub, icon, accent, value, trailing, trailingSaid, onPress, danger, dim }: Props) {
  const palette = useDev2();
  const look = {
    box: [styles.row, dim && styles.dim],
    title: [dev2Text('row.title'), { color: danger ? palette.warning : palette.text }],
    detail: [dev2Text('meta'), styles.sub, { color: palette.muted }],
    oneLine: true,
    press: Rippling,
  };
  // A row that can be pressed gets a chevron by default. Passing `false` as `trailing` removes it,
  // while null or undefined falls back to it.
  const end = trailing ?? (onPress && <IconChevron size={16} color={palette.faint} />);
  // Absent parts are filtered out of the label, so "Sounds" without a `sub` but with "on" as
  // `trailingSaid` reads "Sounds, on". `value` is passed apart from it, as the accessibility
  // value.
  return (
    <Row
      look={look}
      icon={
        icon ? (
          <View style={[styles.tile, { backgroundColor: accent ? palette.accent.wash2 : palette.tile }]}>{icon}</View>
        ) : null
      }
      title={title}
      detail={sub}
      label={[title, sub, trailingSaid].filter(Boolean).join(', ')}
      accessibilityValue={value ? { text: value } : undefined}
      onPress={onPress}
      end={
        value ? (
          <>
            <DText s="meta" color={palette.faint} numberOfLines={1} style={styles.value}>
              {value}
            </DText>
            {end}
          </>
        ) : (
          (end ?? null)
        )
      }
    />
  );
}

/** A press that spreads over the row. */
function Rippling(press: PressableProps) {
  // Defined outside ListRow so that it stays the same component between renders; one made inside
  // would be new each time and remount the row's content.
  return <Pressable {...press} android_ripple={{ color: useDev2().over(0.06) }} />;
}

const styles = StyleSheet.create({
  row: { gap: space.g12, minHeight: 44, paddingVertical: space.rowPadY, paddingHorizontal: space.rowPadX },
  dim: { opacity: 0.6 },
  tile: {
    width: size.rowIcon,
    height: size.rowIcon,
    borderRadius: radius.tile,
    alignItems: 'center',
    justifyContent: 'center',
  },
  sub: { marginTop: space.g2 },
  value: { flexShrink: 1, maxWidth: '50%' },
});
