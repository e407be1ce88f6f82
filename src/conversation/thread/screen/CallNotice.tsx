import { StyleSheet, View } from 'react-native';
import { useCalls } from '@/calls/CallContext';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { systemScreens } from '@/platform/device/systemScreens';
import { useStore } from '@/store';

/** What became of the last call of this room, or attempt to call it, until it is pressed. */
export function CallNotice({ roomId }: { roomId: string }) {
  const p = useDev2();
  const calls = useCalls();
  const notice = useStore(calls.notice);
  if (notice?.id !== roomId) return null;
  return (
    <View style={[styles.panel, { backgroundColor: p.raised, borderColor: p.hair.base }]}>
      <Press
        accessibilityRole="button"
        accessibilityLabel={notice.text}
        accessibilityHint="Closes this notice"
        aria-live="polite"
        onPress={calls.dismissNotice}
        style={styles.part}
      >
        <DText s="body.sm" color={p.body}>
          {notice.text}
        </DText>
      </Press>
      {notice.settings && (
        <Press accessibilityRole="button" onPress={() => systemScreens.openAppSettings()} style={styles.part}>
          <DText s="body.sm" weight="600" color={p.accent.text}>
            Open Settings
          </DText>
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    marginHorizontal: space.gutter,
    marginTop: space.g8,
    borderWidth: 1,
    borderRadius: radius.card,
  },
  part: { paddingHorizontal: space.g14, paddingVertical: space.g12 },
});
