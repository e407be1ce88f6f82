import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size as sizes } from '@/design/tokens/dev2Scales';
import { Badge } from './Badge';
import { IconBack } from './icons';

/** How far a finger may miss a circle of this size. */
const missBy = (size: number, target = 44) => Math.max(0, (target - size) / 2);

type Props = {
  onPress?: () => void;
  label: string;
  /** The icon. */
  children: ReactNode;
  size?: number;
  bordered?: boolean;
  accent?: boolean;
  /** In place of the palette's own ground. */
  fill?: string;
  /** A count over the corner. */
  badge?: number;
};

export function IconButton({ size = sizes.iconButton, bordered = true, accent = false, badge = 0, ...props }: Props) {
  const p = useDev2();
  const ground = accent ? p.accent.base : (props.fill ?? (p.room ? p.fillStrong : p.fill));
  const edge = bordered && !accent && !p.room ? 1 : 0;
  return (
    <Press
      onPress={props.onPress}
      hitSlop={missBy(size)}
      accessibilityRole="button"
      accessibilityLabel={badge ? `${props.label}, ${badge}` : props.label}
      style={[circle(size), { backgroundColor: ground, borderWidth: edge, borderColor: p.hair.base }]}
    >
      {props.children}
      {!!badge && (
        <View style={[styles.badge, { top: -4 - edge, right: -4 - edge }]}>
          <Badge count={badge} />
        </View>
      )}
    </Press>
  );
}

/** Leads back, in top bars. */
export function BackButton({
  label = 'Back',
  size = 38,
  onPress,
}: {
  label?: string;
  size?: number;
  onPress?: () => void;
}) {
  const p = useDev2();
  return (
    <Press
      onPress={onPress}
      hitSlop={missBy(size, 48)}
      accessibilityRole="button"
      accessibilityLabel={label}
      style={[circle(size), { backgroundColor: p.room ? p.fillStrong : p.fill }]}
    >
      <IconBack size={20} strokeWidth={1.6} color={p.text} />
    </Press>
  );
}

const circle = (size: number) => [styles.circle, { width: size, height: size, borderRadius: size / 2 }];

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center' },
  badge: { position: 'absolute', pointerEvents: 'none' },
});
