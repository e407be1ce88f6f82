/*
 * Draws one tab per item in a `SideStrip`, with a button for adding another beside it. The parent
 * owns the choice: a press reports the id through `onSelect`, and the gold underline moves once
 * `activeId` comes back changed. The button stands outside the tab list, so it is no tab itself.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { SideStrip } from '@/ui/parts/SideStrip';

type Props = {
  /**
   * Each id is also the React key, so it has to be unique in the list.
   */
  items: readonly { id: string; name: string }[];
  /**
   * With null, or an id that isn't among the items, no tab is marked.
   */
  activeId: string | null;
  onSelect: (id: string) => void;
  onAdd: () => void;
};

/** The user's circles as tabs, with the way to another one. */
export function ConstellationStrip({ items, activeId, onSelect, onAdd }: Props) {
  const { c } = useTheme();
  return (
    <View style={styles.strip}>
      <View style={[styles.line, { backgroundColor: c.rule }]} />
      <SideStrip accessibilityRole="tablist" style={styles.scroller} contentContainerStyle={styles.tabs}>
        {items.map(({ id, name }) => {
          const isActive = id === activeId;
          return (
            <Pressable
              key={id}
              accessibilityRole="tab"
              aria-selected={isActive}
              accessibilityLabel={name}
              hitSlop={control.hitSlop}
              onPress={() => onSelect(id)}
              style={[styles.tab, { borderColor: isActive ? c.gold : 'transparent' }]}
            >
              <Text
                variant="body.sm"
                weight={isActive ? '600' : '500'}
                color={c[isActive ? 'text.primary' : 'text.faint']}
                numberOfLines={1}
              >
                {name}
              </Text>
            </Pressable>
          );
        })}
      </SideStrip>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Start or join another circle"
        hitSlop={control.hitSlop}
        onPress={onAdd}
        style={styles.tab}
      >
        <Text variant="body.sm" weight="500" color={c['gold.text']}>
          + New
        </Text>
      </Pressable>
    </View>
  );
}

/**
 * The line comes first in the strip and lies at its bottom, so the tabs' underlines are painted
 * over it. Every tab has a 2 point border, transparent unless active, which keeps their heights
 * equal.
 */
const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: space[6],
    marginTop: space[6],
  },
  line: { position: 'absolute', left: 0, right: 0, bottom: 0, height: control.hairline },
  scroller: { flexGrow: 1, flexBasis: 0 },
  tabs: { gap: space[9], paddingRight: space[6] },
  tab: { paddingTop: space[6], paddingBottom: space[5], borderBottomWidth: 2, borderColor: 'transparent' },
});
