/*
 * Draws a tinted row with an icon and a chevron that leads somewhere when pressed. `WashBanner`
 * fills the shared `Row` and takes its look from `washBanner`, which is exported so that another
 * row can wear the same look with its own content.
 */
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import type { Icon } from '../../icon';
import { Row } from '../../parts/Row';
import { edged } from '../buttonLook';
import { IconChevron } from '../icons';

type Props = {
  icon: Icon;
  label: string;
  onPress: () => void;
  /** Of the icon and the chevron. */
  ink?: string;
};

/** Leads to something that deserves to be seen. */
export function WashBanner({ icon: Icon, label, onPress, ink }: Props) {
  const palette = useDev2();
  // One colour serves the icon and the chevron. The label doesn't follow `ink`: it keeps the
  // palette's text colour from the look.
  const color = ink ?? palette.accent.text;
  return (
    <Row
      look={washBanner(palette)}
      icon={<Icon size={18} strokeWidth={1.7} color={color} />}
      title={label}
      end={<IconChevron size={16} color={color} />}
      onPress={onPress}
    />
  );
}

/** Of a row that stands out by itself. */
export const washBanner = ({ accent, accentA, text }: Dev2Palette) => ({
  box: [styles.banner, edged(accent.wash, accentA(0.35))],
  title: [dev2Text('label', { weight: '400' }), { color: text }],
});

const styles = StyleSheet.create({
  banner: { gap: 12, paddingVertical: 14, paddingHorizontal: 16, borderRadius: radius.md },
});
