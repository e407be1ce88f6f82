/*
 * Wraps SegmentedGlass with a fixed cell height and a count badge for each item that has something
 * to count. The item type's keys pass through the generic, so onChange gives back one of the
 * caller's own keys.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { SegmentedGlass } from '@/ui/dev2/Segmented';

/** Switches between the lists of the tab. Its counts can be read on the accent too. */
export function CirclesSegmented<Key extends string>(props: ComponentProps<typeof SegmentedGlass<Key>>) {
  // props are spread last, so a caller can replace the height or the badge. An item with no count,
  // or a count of 0, gets no badge.
  return (
    <SegmentedGlass
      cellHeight={size.segment}
      badge={({ count }, isSelected) => !!count && <Count count={count} isSelected={isSelected} />}
      {...props}
    />
  );
}

function Count({ count, isSelected }: { count: number; isSelected: boolean }) {
  const p = useDev2();
  // A count of 99 is shown in full and 100 becomes "99+".
  return (
    <View style={[styles.count, { backgroundColor: isSelected ? p.page : p.accentA(0.18) }]}>
      <DText s="badge" color={p.accent.text} allowFontScaling={false}>
        {count > 99 ? '99+' : count}
      </DText>
    </View>
  );
}

const styles = StyleSheet.create({
  count: {
    height: 16,
    minWidth: 16,
    paddingHorizontal: 4,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
