import { useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { Text } from '@/design/type/Text';
import { ActionChip } from '@/ui/classic/ActionChip';
import { Sheet } from '@/ui/dev2/Sheet';
import type { Icon } from '@/ui/icon';
import { OverScreen } from '@/ui/parts/OverScreen';
import { Row } from '@/ui/parts/Row';

export type SheetRow = {
  /** No two rows have the same. */
  title: string;
  sub?: string;
  icon: Icon;
  /** Without it the row can't be pressed. */
  onPress?: () => void;
};

type Props = {
  title: string;
  rows: readonly SheetRow[];
  /** What stays free under the last row, in place of the safe area. */
  bottom?: number;
  /** Called once, when the sheet has left. */
  onClose: () => void;
};

/** Things to do, in a sheet above the screen. It leaves with the first press. */
export function RowSheet({ title, rows, bottom, onClose }: Props) {
  const { c } = useTheme();
  const { page } = useDev2(); // the chat's own
  const insets = useSafeAreaInsets();
  const [isOpen, setOpen] = useState(true);
  const leave = () => setOpen(false);
  const hasActed = useRef(false); // two presses can come before anything is drawn again

  function act(onPress: () => void) {
    if (!isOpen || hasActed.current) return;
    hasActed.current = true;
    leave();
    onPress();
  }

  return (
    <OverScreen label={title} fades={false} onClose={leave}>
      <Sheet
        closeButton={false}
        closeLabel="Close"
        open={isOpen}
        onLeave={leave}
        onClose={onClose}
        style={[styles.panel, { backgroundColor: page }]}
      >
        <Text variant="kicker" color={c['text.faint']} accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        <ScrollView
          showsVerticalScrollIndicator={false}
          style={styles.scroll}
          contentContainerStyle={{ paddingBottom: (bottom ?? insets.bottom) + 16 }}
        >
          <View style={[styles.rows, { borderColor: c.rule }]}>
            {rows.map(({ onPress, ...row }) => (
              <SheetLine key={row.title} {...row} onPress={onPress && (() => act(onPress))} />
            ))}
          </View>
        </ScrollView>
      </Sheet>
    </OverScreen>
  );
}

/** Its button stands beside what else can be pressed of it: a screen reader would not find one inside another. */
function SheetLine({ title, sub, icon: Sign, onPress }: SheetRow) {
  const { c } = useTheme();
  const look = {
    box: styles.press,
    title: [classicText('body.sm'), { color: c[onPress ? 'text.primary' : 'text.muted'] }],
    detail: [classicText('micro'), styles.sub, { color: c['text.faint'] }],
    press: Pressable,
  };
  return (
    <View style={[styles.row, { borderColor: c.rule }]}>
      <Row
        look={look}
        icon={<Sign size={18} strokeWidth={1.6} color={c['text.muted']} />}
        title={title}
        detail={sub}
        disabled={!onPress}
        onPress={onPress}
      />
      {onPress && <ActionChip label="Open" accessibilityLabel={title} onPress={onPress} />}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { paddingHorizontal: space.gutter, paddingBottom: 0 },
  scroll: { flexGrow: 0, flexShrink: 1 },
  title: { paddingTop: space[4], paddingBottom: space[6] },
  rows: { borderBottomWidth: control.hairline },
  row: { flexDirection: 'row', alignItems: 'center', gap: space[6], borderTopWidth: control.hairline },
  press: { flex: 1, gap: space[6], minHeight: 56, paddingVertical: space[4] },
  sub: { marginTop: space[1] },
});
