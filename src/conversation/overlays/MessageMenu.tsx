/*
 * Shows reactions, short replies and actions in a panel over the dimmed screen, on the side of the
 * message they belong to. The panel is first drawn unseen to learn its height, and is then placed
 * by `menuTop` from that height, the anchor, the window and the safe area. A press beside it calls
 * `onClose`; a reply or an action calls only its own handler, so closing the menu after one is up
 * to the caller.
 */
import { type ReactNode, useRef, useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/ThemeContext';
import { shadowFor } from '@/design/tokens/shadows';
import { control, icon, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Chip } from '@/ui/classic/Chip';
import type { Icon } from '@/ui/icon';
import { type Anchor, menuTop } from './menuPlace';
import { Overlay } from './Overlay';

/**
 * `label` is also the key of its row, so it must be unique within a menu. `hint` is for screen
 * readers and isn't drawn.
 */
export type MenuAction = { label: string; icon: Icon; onPress: () => void; danger?: boolean; hint?: string };

type Props = {
  /** The row that was held; without one the menu stands in the middle. */
  anchor?: Anchor | null;
  mine: boolean;
  /** Short replies. */
  quick: readonly string[];
  onQuick: (text: string) => void;
  /**
   * Dangerous ones are moved below a line at the end; within both groups the given order stays.
   */
  actions: readonly MenuAction[];
  /** Stands over the short replies. */
  reactions?: ReactNode;
  onClose: () => void;
};

/** What can be done with a message, beside it. */
export function MessageMenu({ anchor, mine, quick, onQuick, actions, reactions, onClose }: Props) {
  const { c } = useTheme();
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  // Null until the first layout. Until then the panel has no `top` and is fully transparent, so it
  // isn't seen jumping into place.
  const [tall, setTall] = useState<number | null>(null);
  // A ref, because it changes at once: a state would still hold its old value for a second press
  // that comes before the next render. It is never set back, so a mounted menu gives one short
  // reply at most.
  const isAnswered = useRef(false);
  const raised = { backgroundColor: c['bg.raised'], borderColor: c.rule };
  const side = mine ? styles.right : styles.left;
  const dangers = actions.filter(({ danger }) => danger);
  const row = (action: MenuAction) => <ActionRow key={action.label} {...action} />;

  function answer(text: string) {
    if (isAnswered.current) return; // the second of two quick presses comes before the menu has gone
    isAnswered.current = true;
    onQuick(text);
  }

  return (
    <Overlay label="Message" onClose={onClose}>
      <View
        onLayout={({ nativeEvent }) => setTall(nativeEvent.layout.height)}
        style={[
          styles.panel,
          mine ? styles.atRight : styles.atLeft,
          tall === null ? styles.unseen : { top: menuTop(tall, anchor, { height, ...insets }) },
        ]}
      >
        {reactions && <View style={side}>{reactions}</View>}
        {quick.length > 0 && (
          <View style={[styles.quick, side, shadowFor('card'), raised]}>
            {quick.map((text) => (
              <Chip key={text} label={text} variant="gold" italic onPress={() => answer(text)} />
            ))}
          </View>
        )}
        <View style={[styles.card, shadowFor('card'), raised]}>
          {actions.filter(({ danger }) => !danger).map(row)}
          {dangers.length > 0 && <View style={[styles.line, { backgroundColor: c.rule }]} />}
          {dangers.map(row)}
        </View>
      </View>
    </Overlay>
  );
}

/**
 * `icon` is renamed to `Glyph` because JSX takes only a capitalised name for a component, and
 * because `icon` already means the size tokens here.
 */
function ActionRow({ label, icon: Glyph, onPress, danger = false, hint }: MenuAction) {
  const { c } = useTheme();
  const ink = c[danger ? 'rust' : 'text.primary'];
  return (
    <Pressable
      role="button"
      accessibilityLabel={label}
      accessibilityHint={hint}
      onPress={onPress}
      style={({ pressed }) => [styles.action, pressed && { backgroundColor: c['bg.sunken'] }]}
    >
      <Glyph size={icon.md} color={ink} />
      <Text color={ink} style={styles.label}>
        {label}
      </Text>
    </Pressable>
  );
}

/**
 * With `box-none` the panel itself takes no presses, only its children do, so a press in a gap
 * goes to what lies beneath. The card's `overflow` keeps the colour of a pressed row inside the
 * rounded corners.
 */
const styles = StyleSheet.create({
  panel: { position: 'absolute', width: 248, gap: 8, pointerEvents: 'box-none' },
  atLeft: { left: space.gutter },
  atRight: { right: space.gutter },
  unseen: { opacity: 0 },
  left: { alignSelf: 'flex-start' },
  right: { alignSelf: 'flex-end' },
  quick: {
    flexDirection: 'row',
    gap: space[3],
    padding: space[3],
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
  card: { overflow: 'hidden', borderWidth: control.hairline, borderRadius: radius.lg },
  line: { height: control.hairline },
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[7],
    minHeight: 48,
    paddingVertical: space[3],
    paddingHorizontal: space[8],
  },
  label: { flexShrink: 1 },
});
