/*
 * Explains why Android may delay calls and messages, and offers chips that lead to the system
 * settings which help. A chip for settings runs `go`, which starts the opening and then closes the
 * surroundings through `onClose`. Without `onClose` the same content stays put and has no "Not
 * now" chip, so it can also sit in a settings page.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { ActionChip } from '@/ui/classic/ActionChip';
import { askToStayAwake, isXiaomi, openAutostart } from '@/backend/push/stayAwake';

const BODY =
  'Android can put Velmora to sleep to save battery. Then calls and messages arrive late, or not until you open it.';
const HINT = 'Let Velmora run in the background. Android keeps the answer to itself, so Velmora cannot show it here.';
const AUTOSTART = 'On this phone, also turn on Autostart for Velmora.';

/** Why the app may have to be let run in the background, and the ways there. `onClose` also offers to leave it. */
export function StayReachable({ onClose }: { onClose?: () => void }) {
  const { c } = useTheme();
  // Decides both the extra sentence and the extra chip, so that neither shows without the other.
  const hasAutostart = isXiaomi();
  function go(open: () => Promise<void>) {
    // Not awaited, so that `onClose` runs at the press, however long the settings take to open.
    // The result is dropped, so `open` has to deal with its own failures.
    void open();
    onClose?.();
  }
  return (
    <>
      <Text variant="body.sm">{BODY}</Text>
      <Text variant="body.sm" color={c['text.muted']}>
        {hasAutostart ? `${HINT} ${AUTOSTART}` : HINT}
      </Text>
      <View style={styles.chips}>
        <ActionChip
          label="Battery settings"
          accessibilityLabel="Opens Android's battery settings for apps"
          onPress={() => go(askToStayAwake)}
        />
        {hasAutostart && (
          <ActionChip
            label="Autostart"
            accessibilityLabel="Opens Xiaomi's Autostart settings"
            onPress={() => go(openAutostart)}
          />
        )}
        {onClose && <ActionChip label="Not now" tone="quiet" onPress={onClose} />}
      </View>
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space[4] } });
