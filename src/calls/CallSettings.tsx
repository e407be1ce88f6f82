import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { systemScreens } from '@/platform/device/systemScreens';
import { useStore } from '@/store';
import { useCalls } from './CallContext';

type Props = { roomId: string | null; style?: StyleProp<ViewStyle> };

/** Stands under a notice that only the settings of the system let the user call in this room, and leads there. */
export function CallSettings({ roomId, style }: Props) {
  const p = useDev2();
  const notice = useStore(useCalls().notice);
  if (notice?.id !== roomId || !notice?.settings) return null;
  return (
    <Press accessibilityRole="button" onPress={() => systemScreens.openAppSettings()} style={[styles.way, style]}>
      <DText s="body.sm" weight="600" color={p.accent.text}>
        Open Settings
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({ way: { alignSelf: 'center', padding: space.g12 } });
