import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconChevron } from '@/ui/dev2/icons';

type Props = {
  text: string;
  /** What a press does. */
  action: string;
  /** In green: it goes on right now. */
  live?: boolean;
  onPress: () => void;
};

/** Something that the partner does and the user can join. */
export function RoomToast({ text, action, live = false, onPress }: Props) {
  const p = useDev2();
  const ink = live ? p.success : p.muted;
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={`${text}. ${action}`}
      onPress={onPress}
      style={[styles.toast, { backgroundColor: live ? p.successWash : p.fill }]}
    >
      {live && <View style={[styles.dot, { backgroundColor: p.success }]} />}
      <View style={styles.words}>
        <DText s="body.sm" numberOfLines={1}>
          {text}
        </DText>
        <DText s="small" color={ink} numberOfLines={1}>
          {action}
        </DText>
      </View>
      <IconChevron size={16} color={ink} />
    </Press>
  );
}

const styles = StyleSheet.create({
  toast: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: radius.md,
  },
  dot: { width: 8, height: 8, borderRadius: 4 },
  words: { flex: 1, minWidth: 0 },
});
