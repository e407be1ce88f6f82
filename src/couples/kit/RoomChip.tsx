import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

type Props = {
  label: string;
  icon?: ReactNode;
  /** Without one it only says something. */
  onPress?: () => void;
  accessibilityLabel?: string;
};

/** A few words in a couple's room, to be read or to be pressed. */
export function RoomChip({ label, icon, onPress, accessibilityLabel }: Props) {
  const { chip, hair, body } = useDev2();
  return (
    <Press
      accessibilityRole={onPress ? 'button' : 'text'}
      accessibilityLabel={accessibilityLabel ?? label}
      onPress={onPress}
      disabled={!onPress}
      hitSlop={6}
      style={[styles.chip, { backgroundColor: chip, borderColor: hair.strong }]}
    >
      {icon}
      <DText s="meta" color={body}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g6,
    paddingVertical: 7,
    paddingHorizontal: space.g12,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
});
