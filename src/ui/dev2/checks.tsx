import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { size } from '@/design/tokens/dev2Scales';
import { IconCheck } from './icons';

/** Marks the chosen one of several rows. The row around it takes the press and says whether it's chosen. */
export function RadioCheck({ checked }: { checked: boolean }) {
  const p = useDev2();
  return (
    <View aria-hidden style={[styles.radio, checked ? filled(p) : [styles.ring, { borderColor: p.hair.dashStrong }]]}>
      {checked && <IconCheck size={12} strokeWidth={2.8} color={p.onAccent} />}
    </View>
  );
}

const filled = (p: Dev2Palette) => ({ backgroundColor: p.accent.base });

const styles = StyleSheet.create({
  radio: {
    width: size.radio,
    height: size.radio,
    borderRadius: size.radio / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  ring: { borderWidth: 1.5 },
});
