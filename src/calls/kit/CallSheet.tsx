/*
 * Gives the sheets over a call their common frame and their rows. The frame lays a scrim over the
 * screen and a titled, scrolling panel at its lower end. A press beside the panel, the way out and
 * the screen layer all call the same `onClose`, and the frame keeps no open state, so the parent
 * has to take it away. Rows are radio choices by default, and their caller puts them in a radio
 * group.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { type as scale } from '@/design/tokens/typeScale';
import { Text } from '@/design/type/Text';
import { textStyle } from '@/design/type/textStyle';
import { radioState } from '@/ui/dev2/settings/radioState';
import { IconCheck } from '@/ui/dev2/icons';
import { Beside, WayOut } from '@/ui/parts/Beside';
import { OverScreen } from '@/ui/parts/OverScreen';
import { Row as PlainRow } from '@/ui/parts/Row';

type SheetProps = { title: string; onClose: () => void; children: ReactNode };

/** Comes up over a call. The call goes on behind it. */
export function CallSheet({ title, onClose, children }: SheetProps) {
  const { c } = useTheme();
  // The upper inset pads the screen, while the lower one goes into the scrolled content. So the
  // panel's colour runs on beneath the phone's lower edge, and the last row can still be scrolled
  // clear of it.
  const { top, bottom } = useSafeAreaInsets();
  return (
    <OverScreen label={title} onClose={onClose}>
      <View style={[styles.screen, { paddingTop: top }]}>
        <Beside onPress={onClose} style={{ backgroundColor: c.scrim }} />
        <View style={[styles.panel, { backgroundColor: c['bg.page'], borderColor: c.rule }]}>
          <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + space[9] }]}>
            <Text variant="display.3" color={c['ink.on']} accessibilityRole="header">
              {title}
            </Text>
            {children}
          </ScrollView>
        </View>
        <WayOut onPress={onClose} />
      </View>
    </OverScreen>
  );
}

type RowProps = {
  glyph: ReactNode;
  label: string;
  hint?: string;
  chosen?: boolean;
  disabled?: boolean;
  /** One of several choices unless it is a button. */
  role?: 'radio' | 'button';
  onPress: () => void;
};

/**
 * A radio row gets its checked state from `chosen`, a button row gets just its role. The tick is
 * drawn by `chosen` alone, whatever the role is.
 */
export function Row({ glyph, label, hint, chosen = false, disabled, role = 'radio', onPress }: RowProps) {
  const { c } = useTheme();
  const look = {
    box: [styles.row, disabled && styles.dim],
    title: [text('body'), { color: c['text.primary'] }],
    detail: [text('meta'), { color: c['ink.on.muted'] }],
    oneLine: true,
    detailLines: 2,
  };
  return (
    <PlainRow
      {...(role === 'radio' ? radioState(chosen) : { accessibilityRole: role })}
      look={look}
      icon={glyph}
      title={label}
      detail={hint}
      end={chosen ? <IconCheck size={18} color={c['ink.on']} /> : null}
      disabled={disabled}
      onPress={onPress}
    />
  );
}

/**
 * `upper` and `tabular` come after the spread, so they are off in rows even where the type scale
 * sets them.
 */
const text = (variant: 'body' | 'meta') => textStyle({ ...scale[variant], upper: false, tabular: false });

/**
 * The panel takes 70% of the height at most, which leaves some scrim to press. Longer content
 * scrolls inside it.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'flex-end' },
  panel: {
    maxHeight: '70%',
    borderWidth: control.hairline,
    borderBottomWidth: 0,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    overflow: 'hidden',
  },
  content: { paddingTop: space[8], paddingHorizontal: space.gutter, gap: space[6] },
  row: { minHeight: control.touchMin + space[4], gap: space[8] },
  dim: { opacity: 0.45 },
});
