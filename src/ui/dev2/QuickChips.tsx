import { useRef } from 'react';
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dev2Text } from '@/design/type/dev2Text';
import { PillButton } from '../parts/PillButton';
import { SideStrip } from '../parts/SideStrip';
import { edged } from './buttonLook';

/** What is pressed again within this time was pressed once. */
const DOUBLE_TAP_MS = 500;

type Props = {
  /** No two alike. */
  chips: readonly string[];
  onPick: (text: string) => void;
  center?: boolean;
  /** The page's margin, where the strip reaches to the edges of the screen. */
  margin?: number;
  /** The chips alone, for the caller to place. */
  bare?: boolean;
};

/** Ready-made replies, each sent by a press. */
export function QuickChips({ chips, onPick, center = true, margin, bare = false }: Props) {
  const p = useDev2();
  const pickedAt = useRef(-Infinity);
  function pick(text: string) {
    const isSecondTap = Math.abs(Date.now() - pickedAt.current) < DOUBLE_TAP_MS;
    if (isSecondTap) return;
    pickedAt.current = Date.now();
    onPick(text);
  }
  const row = chips.map((text) => (
    <PillButton
      key={text}
      look={{ box: [styles.chip, edged(p.chip, p.chipRule)], text: dev2Text('chip'), ink: p.chipText }}
      label={text}
      accessibilityLabel={`Send ${text}`}
      onPress={() => pick(text)}
    />
  ));
  if (bare) return row;
  return (
    <SideStrip
      reach={7}
      margin={margin === undefined ? 2 : 0} // where a chip's ring shows that has the focus
      contentContainerStyle={[
        styles.row,
        margin !== undefined && { paddingHorizontal: margin },
        center && styles.centred,
      ]}
    >
      {row}
    </SideStrip>
  );
}

const styles = StyleSheet.create({
  chip: { minHeight: 31, paddingVertical: 7, paddingHorizontal: 11 },
  row: { gap: 6 },
  centred: { flexGrow: 1, justifyContent: 'center' },
});
