/*
 * Lays out the text-led parts of a room page: the bar at the top, the rows of a list and the
 * headings. Both kinds of row build a RowLook from the theme and hand it to the shared Row, with
 * their texts, a spoken label and what stands at the end. The bar puts RoomBack first and adds the
 * safe area to its own padding. Nothing here keeps state; presses go straight to the callbacks.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { Text } from '@/design/type/Text';
import { ChevronRight } from '@/ui/classic/signs';
import type { Icon } from '@/ui/icon';
import { Row, type RowLook } from '@/ui/parts/Row';
import { RoomBack } from './controls';
import { IconTile } from './surfaces';

/**
 * The lead stands between the way back and the title, and right stands after the title's box.
 */
type TopProps = { title?: string; subtitle?: string; lead?: ReactNode; right?: ReactNode; bordered?: boolean };

export function RoomTop({ title, subtitle, lead, right, bordered = false }: TopProps) {
  const { c } = useTheme();
  // The inset keeps the bar clear of the status bar or a notch, so the padding differs by device:
  // an inset of 47 gives 53.
  const { top } = useSafeAreaInsets();
  const rule = bordered && { borderBottomWidth: control.hairline, borderColor: c.rule };
  // The middle box is drawn even with neither title nor subtitle, because it fills the row and so
  // holds the right part at the far edge.
  return (
    <View style={[styles.top, { paddingTop: top + 6 }, rule]}>
      <RoomBack />
      {lead}
      <View style={styles.fill}>
        {title ? (
          <Text variant="title.bar" accessibilityRole="header" numberOfLines={1} style={styles.title17}>
            {title}
          </Text>
        ) : null}
        {subtitle ? (
          <Text variant="meta" color={c['text.faint']} numberOfLines={1}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {right ? <View style={styles.right}>{right}</View> : null}
    </View>
  );
}

type ListRowProps = {
  icon?: Icon;
  title: string;
  detail?: string;
  /** A few words at the end, such as what is set now. */
  value?: string;
  /**
   * Takes the chevron's place at the end, after the value.
   */
  right?: ReactNode;
  onPress?: () => void;
  /**
   * Turns the title and the icon's tile to rust; the detail and the value keep their colours.
   */
  danger?: boolean;
  accessibilityLabel?: string;
};

export function ListRow({
  icon,
  title,
  detail,
  value,
  right,
  onPress,
  danger = false,
  accessibilityLabel,
}: ListRowProps) {
  const { c } = useTheme();
  // Later entries win, so the sizes in the local styles hold over those that classicText gives.
  // The colour comes last because it depends on the theme and on danger.
  const look: RowLook = {
    box: styles.row,
    title: [classicText('body'), styles.title, { color: c[danger ? 'rust' : 'text.primary'] }],
    detail: [classicText('meta'), styles.detail, { color: c['text.faint'] }],
    press: PressScale,
  };
  // Shown when the row can be pressed and has nothing else at its end. The ?? further down falls
  // back on null and undefined only, so passing false as right leaves the end without a chevron.
  const chevron = onPress && !right && <ChevronRight size={16} color={c['text.fainter']} />;
  // Unless the caller gives a label, the spoken one is joined from what is there: "The river",
  // "Where we met" and "2018" become "The river. Where we met. 2018". The filter drops missing and
  // empty parts, so no stray full stops are left.
  return (
    <Row
      look={look}
      icon={icon && <IconTile icon={icon} danger={danger} />}
      title={title}
      detail={detail}
      end={
        <>
          {value ? (
            <Text variant="meta" tabular color={c['gold.text']} numberOfLines={1}>
              {value}
            </Text>
          ) : null}
          {right ?? chevron}
        </>
      }
      whole={!right}
      onPress={onPress}
      label={accessibilityLabel ?? [title, detail, value].filter(Boolean).join('. ')}
    />
  );
}

type GoProps = { title: string; detail?: string; onPress: () => void; badge?: string };

/** Leads on to another place of the room. */
export function GoRow({ title, detail, onPress, badge }: GoProps) {
  const { c } = useTheme();
  // The line is drawn on top of each row by the row itself, the first one included, so the surface
  // around it needn't add any.
  const look: RowLook = {
    box: [styles.go, { borderColor: c.rule }],
    title: [classicText('body'), { color: c['text.primary'] }],
    detail: [classicText('micro'), styles.below, { color: c['text.faint'] }],
    press: PressScale,
  };
  // A press handler is required here, so the chevron is drawn without a check. The badge is joined
  // into the spoken label as well, as in "Memories. Four of them. New".
  return (
    <Row
      look={look}
      title={title}
      detail={detail}
      end={
        <>
          {badge ? (
            <Text variant="micro" color={c['gold.text']}>
              {badge}
            </Text>
          ) : null}
          <ChevronRight size={15} color={c['text.faint']} />
        </>
      }
      onPress={onPress}
      label={[title, detail, badge].filter(Boolean).join('. ')}
    />
  );
}

export function Kicker({ children, faint = false }: { children: ReactNode; faint?: boolean }) {
  const { c } = useTheme();
  return (
    <Text variant="kicker" color={c[faint ? 'text.faint' : 'gold']} style={styles.kicker}>
      {children}
    </Text>
  );
}

type SectionProps = { label: string; action?: string; onAction?: () => void; style?: StyleProp<ViewStyle> };

/**
 * The button needs both its text and its handler; with one of them missing, the title stands
 * alone. The drawn button is at least 32 high, and a hitSlop of 8 above and below makes that 48
 * for a finger.
 */
export function SectionTitle({ label, action, onAction, style }: SectionProps) {
  const { c } = useTheme();
  return (
    <View style={[styles.section, style]}>
      <Text variant="display.3" accessibilityRole="header" style={styles.fill}>
        {label}
      </Text>
      {action && onAction ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={action}
          hitSlop={8}
          onPress={onAction}
          style={[styles.action, { backgroundColor: c['gold.wash'], borderColor: c['gold.wash.rule'] }]}
        >
          <Text variant="meta" weight="500" color={c['gold.text']}>
            {action}
          </Text>
        </Pressable>
      ) : null}
    </View>
  );
}

/**
 * The caller's style follows the built-in size in the list, so it can change the 22 on 27.
 */
export function HeroTitle({ children, style }: { children: ReactNode; style?: StyleProp<TextStyle> }) {
  return (
    <Text variant="display.2" style={[styles.heroTitle, style]}>
      {children}
    </Text>
  );
}

/**
 * A minimum width of 0 lets the filling box get narrower than its text, so a long one-line title
 * is cut short instead of pushing the right part out of the row.
 */
const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingBottom: 9, paddingHorizontal: space.gutter },
  fill: { flex: 1, minWidth: 0 },
  title17: { fontSize: 17 },
  right: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  row: { gap: 12, minHeight: control.touchMin, paddingVertical: 14, paddingHorizontal: 16 },
  title: { fontSize: 14.5, lineHeight: 20 },
  detail: { marginTop: 2, fontSize: 11.5, lineHeight: 16 },
  go: { gap: 11, paddingVertical: 13, borderTopWidth: control.hairline },
  below: { marginTop: 2 },
  kicker: { fontSize: 10, letterSpacing: 1.4 },
  section: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 14 },
  action: {
    minHeight: 32,
    justifyContent: 'center',
    paddingHorizontal: 13,
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
  heroTitle: { fontSize: 22, lineHeight: 27 },
});
