/*
 * Shows a dialog over the screen that names the place and offers to open it in Google Maps or to
 * leave it. It opens no link and keeps no state: the caller decides when it is mounted, and has to
 * take it away in both callbacks.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Button } from '@/ui/dev2/Button';
import { Beside } from '@/ui/parts/Beside';
import { OverScreen } from '@/ui/parts/OverScreen';

type Props = { place: string; onOpen: () => void; onCancel: () => void };

/** Asks before the name of a place leaves the app. */
export function OpenMapsConfirm({ place, onOpen, onCancel }: Props) {
  // Closing the layer, pressing beside the dialog and "Not now" all end in `onCancel`; `onOpen`
  // has the one button as its way in, so a stray touch beside the dialog doesn't send the place
  // out.
  const { scrim, raised, hair, body } = useDev2();
  return (
    <OverScreen label="Open in Google Maps?" onClose={onCancel}>
      <View style={styles.host}>
        <Beside onPress={onCancel} style={{ backgroundColor: scrim }} />
        <View style={[styles.dialog, { backgroundColor: raised, borderColor: hair.base }]}>
          <DText s="card.title" accessibilityRole="header">
            Open in Google Maps?
          </DText>
          <DText s="body.sm" color={body}>
            {`Google Maps will search for "${place}".`}
          </DText>
          <View style={styles.buttons}>
            <Button variant="secondary" label="Not now" onPress={onCancel} style={styles.button} />
            <Button label="Open" onPress={onOpen} style={styles.button} />
          </View>
        </View>
      </View>
    </OverScreen>
  );
}

const styles = StyleSheet.create({
  host: { flex: 1, justifyContent: 'center', paddingHorizontal: space.gutter },
  dialog: { gap: space.g10, padding: 20, borderWidth: 1, borderRadius: radius.lg },
  buttons: { flexDirection: 'row', gap: space.g10, marginTop: space.g10 },
  button: { flex: 1 },
});
