import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import type { Icon } from '../../icon';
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
  const { accent, accentA } = useDev2();
  const color = ink ?? accent.text;
  return (
    <Press
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel={label}
      style={[styles.banner, { backgroundColor: accent.wash, borderColor: accentA(0.35) }]}
    >
      <Icon size={18} strokeWidth={1.7} color={color} />
      <DText s="label" weight="400" style={styles.label}>
        {label}
      </DText>
      <IconChevron size={16} color={color} />
    </Press>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 14,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  label: { flex: 1, minWidth: 0 },
});
