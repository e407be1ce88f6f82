import { useRef } from 'react';
import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { SideStrip } from '../parts/SideStrip';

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
    <Press
      key={text}
      onPress={() => pick(text)}
      hitSlop={6}
      accessibilityRole="button"
      accessibilityLabel={`Send ${text}`}
      style={[styles.chip, { backgroundColor: p.chip, borderColor: p.chipRule }]}
    >
      <DText s="chip" color={p.chipText}>
        {text}
      </DText>
    </Press>
  ));
  if (bare) return row;
  return (
    <SideStrip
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
  chip: { paddingVertical: 7, paddingHorizontal: 11, borderWidth: 1, borderRadius: radius.pill },
  row: { gap: 6 },
  centred: { flexGrow: 1, justifyContent: 'center' },
});
