/*
 * Sets an icon in the middle of a rounded square. The tone chooses ground and ink together, and a
 * given `ink` replaces only the colour of the icon.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import type { Icon } from '../../icon';
import { destroyInk } from './dev2You';

export type IconTone = 'plain' | 'wash' | 'danger';

type Props = {
  icon: Icon;
  /**
   * Side of the square. The icon hardly grows with it: 17 below 36, so also at the default 34, and
   * 18 from there on.
   */
  size?: number;
  tone?: IconTone;
  /** In place of the tone's own colour. */
  ink?: string;
};

export function IconTile({ icon: Icon, size = 34, tone = 'plain', ink }: Props) {
  const palette = useDev2();
  const inks = { plain: palette.body, wash: palette.accent.text, danger: destroyInk(palette) };
  // Only `wash` has a ground of its own; `danger` differs from `plain` by its ink alone.
  const backgroundColor = tone === 'wash' ? palette.accent.wash : palette.sunken;
  return (
    <View style={[styles.tile, { width: size, height: size, backgroundColor }]}>
      <Icon size={size >= 36 ? 18 : 17} strokeWidth={1.7} color={ink ?? inks[tone]} />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { flexShrink: 0, alignItems: 'center', justifyContent: 'center', borderRadius: radius.tile },
});
