import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSelectPop } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { rgba } from '@/design/tokens/dev2Shades';
import { ObBell, ObCamera, ObMic, ObPin, ObTick } from './icons';
import { ink, link } from './inks';
import { OT } from './texts';

const icons = { location: ObPin, mic: ObMic, camera: ObCamera, notifications: ObBell };

/** As wide as the longest title. */
const TITLE = 100;

type Props = {
  kind: keyof typeof icons;
  title: string;
  note: string;
  /** Whether the phone allows it. */
  on: boolean;
  /** At its end: what can be done, or that nothing needs to be. */
  right: ReactNode;
  last?: boolean;
};

/** One of the phone's permissions. */
export function GrantRow({ kind, title, note, on, right, last = false }: Props) {
  const palette = useDev2();
  const { accentA, over, success } = palette;
  const { fontScale } = useWindowDimensions();
  const pop = useSelectPop(on);
  const Icon = icons[kind];
  return (
    <View style={[styles.row, !last && { borderBottomWidth: 1, borderBottomColor: over(0.08) }]}>
      <Animated.View
        style={[styles.cell, { backgroundColor: on ? rgba(DEV2_BASE.dark.success, 0.14) : accentA(0.16) }, pop]}
      >
        <Icon size={18} color={on ? success : link(palette)} />
      </Animated.View>
      <View style={[styles.words, { minWidth: TITLE * fontScale }]}>
        <OT size={15} lh={20} weight="600" color={ink(palette)}>
          {title}
        </OT>
        <OT size={12} lh={17} color={over(0.66)}>
          {note}
        </OT>
      </View>
      <View style={styles.right}>{right}</View>
    </View>
  );
}

/** Stands at the end of a row whose permission is given. */
export function GrantOn({ label = 'On' }: { label?: string }) {
  const { success } = useDev2();
  return (
    <View accessible role="group" accessibilityLabel={label} style={styles.on}>
      <ObTick size={13} strokeWidth={2.6} color={success} />
      <OT size={12.5} lh={17} color={success}>
        {label}
      </OT>
    </View>
  );
}

const styles = StyleSheet.create({
  // With large text the control stands under the words.
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12, paddingVertical: 12 },
  cell: { width: 40, height: 40, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1 },
  right: { marginLeft: 'auto' },
  on: { flexDirection: 'row', alignItems: 'center', gap: 5 },
});
