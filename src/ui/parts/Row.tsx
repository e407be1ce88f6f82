import type { ComponentType, ReactNode } from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import type { PressableProps } from '@/design/motion/AnsweringPressable';
import { Press } from '@/design/motion/Press';
import { inLine } from '@/design/type/leftToRight';
import { fromLeft } from '@/design/type/textStyle';
import { useRoomyLine } from '@/design/type/useRoomyLine';

export type RowLook = {
  /** The insets, the gap, and a rule or a fill. */
  box: StyleProp<ViewStyle>;
  /** With their colours. */
  title: StyleProp<TextStyle>;
  detail?: StyleProp<TextStyle>;
  /** Keeps the title in one line, as long as the phone's text isn't enlarged. */
  oneLine?: boolean;
  /** How many the detail may take; any number when it isn't given. */
  detailLines?: number;
  /** What the words keep for themselves beside what stands at the end, at the usual font size. */
  room?: number;
  /** Stands at the end of a row that can be pressed and has nothing else there. */
  chevron?: ReactNode;
  /** What answers the finger, where it isn't `Press`. */
  press?: ComponentType<PressableProps>;
};

type Props = Omit<PressableProps, 'accessibilityLabel' | 'onPress' | 'style'> & {
  look: RowLook;
  /** An icon, a face or a picture at the start. */
  icon?: ReactNode;
  title: string;
  /** Right after the title, such as what somebody feels. */
  mark?: ReactNode;
  detail?: string;
  /** Below the words. */
  children?: ReactNode;
  /** At the end; null for nothing, not even a chevron. In a row that can be pressed it leaves the press to the row. */
  end?: ReactNode;
  onPress?: () => void;
  /** In place of the title and the detail. */
  label?: string;
  /** Reads as one thing though something stands at its end or below its words: nothing there is a control. */
  whole?: boolean;
};

/** One thing of a list. With large text, what is wide at its end goes under the words. */
export function Row({ look, onPress, label, disabled, ...content }: Props) {
  const { icon, title, mark, detail, children, end, whole = !end && !children, ...press } = content;
  const { fontScale } = useWindowDimensions();
  const canWrap = fontScale > 1 && Boolean(end); // without an end, an icon would lose its words
  const lines = useRoomyLine();
  const { press: Pressing = Press, room = 100 } = look;
  const said = label ?? (detail ? `${title}. ${detail}` : title);
  const box = [styles.row, canWrap && styles.wrapping, look.box];
  const name = (
    <Text numberOfLines={look.oneLine ? lines : undefined} style={[fromLeft, mark ? styles.name : null, look.title]}>
      {inLine(title)}
    </Text>
  );
  const inside = (
    <>
      {icon}
      <View style={[styles.words, canWrap && { minWidth: room * fontScale }]}>
        {mark ? (
          <View style={[styles.named, fontScale > 1 && styles.parting]}>
            {name}
            {mark}
          </View>
        ) : (
          name
        )}
        {detail ? (
          <Text numberOfLines={look.detailLines} style={[fromLeft, look.detail]}>
            {inLine(detail)}
          </Text>
        ) : null}
        {children}
      </View>
      {end === undefined && onPress ? look.chevron : end}
    </>
  );
  if (onPress || disabled) {
    return (
      <Pressing
        accessibilityRole="button"
        {...press}
        accessibilityLabel={said}
        onPress={onPress}
        disabled={disabled}
        style={box}
      >
        {inside}
      </Pressing>
    );
  }
  // What stands at the end may be a control, which is out of reach inside a row that is one thing to a screen reader.
  return (
    <View {...press} {...(whole && { accessible: true, role: 'group', accessibilityLabel: said })} style={box}>
      {inside}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap', justifyContent: 'flex-end' },
  words: { flex: 1, minWidth: 0 },
  named: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  parting: { flexWrap: 'wrap' },
  name: { flexShrink: 1 },
});
