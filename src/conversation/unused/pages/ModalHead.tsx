/*
 * Lays out a title between a "Cancel" chip, which calls `go` from `useBack`, and a chip for the
 * action. Pressing the action only calls `onAction`, so leaving the screen afterwards is up to the
 * caller.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '@/design/type/Text';
import { useBack } from '@/ui/back';
import { ActionChip } from '@/ui/classic/ActionChip';
import { HeadBar } from '@/conversation/pages/HeadBar';

type Props = { title: string; action: string; onAction: () => void; actionEnabled?: boolean };

/** The header of a screen that is left either by its action or by "Cancel". */
export function ModalHead({ title, action, onAction, actionEnabled = true }: Props) {
  const { go } = useBack();
  return (
    <HeadBar>
      <View style={styles.side}>
        <ActionChip tone="quiet" label="Cancel" onPress={go} />
      </View>
      <Text variant="title.bar" accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      <View style={[styles.side, styles.right]}>
        <ActionChip label={action} disabled={!actionEnabled} onPress={onAction} />
      </View>
    </HeadBar>
  );
}

/**
 * Equal side widths keep the title in the middle, as long as neither chip is wider than 70.
 */
const styles = StyleSheet.create({
  side: { minWidth: 70, alignItems: 'flex-start' },
  right: { alignItems: 'flex-end' },
  title: { flex: 1, textAlign: 'center' },
});
