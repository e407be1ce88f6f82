import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { accentGround } from '@/ui/dev2/buttonLook';
import { Segments, inWell } from '@/ui/dev2/Segmented';
import type { TabItem } from '@/ui/dev2/UnderlineTabs';

type Props<Key extends string> = {
  items: readonly TabItem<Key>[];
  value: Key;
  onChange: (key: Key) => void;
};

/** Switches between the lists of the tab. Its counts can be read on the accent too. */
export function CirclesSegmented<Key extends string>(props: Props<Key>) {
  const p = useDev2();
  return (
    <Segments
      {...props}
      {...inWell(p)}
      pill={{ ...accentGround(p), boxShadow: shadow.picked(p) }}
      cellHeight={size.segment}
      ink={p.onAccent}
      badge={({ count }, isSelected) => !!count && <Count count={count} isSelected={isSelected} />}
    />
  );
}

function Count({ count, isSelected }: { count: number; isSelected: boolean }) {
  const p = useDev2();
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
