/*
 * Lays out a form's bar: Cancel, the title, and a button whose words and state come from the form.
 * It keeps no state of its own, so the form decides when saving is possible and what the button
 * says meanwhile.
 */
import { StyleSheet, View } from 'react-native';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { Pill } from '@/ui/dev2/settings/Pill';

type Props = {
  title: string;
  /** What the button says. */
  action: string;
  /**
   * False both disables the button and fades it to half, so a form passes false while it is
   * incomplete and also while it saves.
   */
  actionEnabled: boolean;
  onAction: () => void;
  onCancel: () => void;
};

/** Stands over a form, with the way out and the way on. */
export function FormHead({ title, action, actionEnabled, onAction, onCancel }: Props) {
  const lines = useRoomyLine();
  return (
    <View style={styles.bar}>
      <Pill label="Cancel" onPress={onCancel} style={styles.large} />
      <DText s="name" weight="600" numberOfLines={lines} accessibilityRole="header" style={styles.title}>
        {title}
      </DText>
      <Pill
        kind="on"
        label={action}
        disabled={!actionEnabled}
        onPress={onAction}
        style={[styles.large, !actionEnabled && styles.off]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 40 },
  title: { flex: 1, minWidth: 0, textAlign: 'center' },
  large: { minHeight: 40 },
  off: { opacity: 0.5 },
});
