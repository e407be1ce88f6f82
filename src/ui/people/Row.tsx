import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dev2Text } from '@/design/type/dev2Text';
import { Row as PlainRow } from '../parts/Row';
import { useIsNarrow } from '../useIsNarrow';
import { GChevron } from './glyphs';

type Props = {
  face?: ReactNode;
  title: string;
  sub?: string;
  subAccent?: boolean;
  /** In place of the arrow that a pressable row has. What is in there can be pressed by itself. */
  right?: ReactNode;
  /** The same for what needs much room: on a narrow phone, or with large text, these go below the name. */
  buttons?: ReactNode;
  onPress?: () => void;
  variant?: 'list' | 'member' | 'plain';
  /** Stands out for a while, as for a person who has just come. */
  lit?: boolean;
  /** What is read out in place of the title and the line under it. */
  label?: string;
  /** Under the line, and pressed by itself, too. */
  children?: ReactNode;
};

export function Row({ face, title, sub, subAccent = false, onPress, variant = 'list', lit, ...props }: Props) {
  const { label = sub ? `${title}, ${sub}` : title, buttons } = props;
  const areBelow = useIsNarrow() && Boolean(buttons);
  const right = areBelow ? undefined : (buttons ?? props.right);
  const children = areBelow ? (
    <>
      <View style={[styles.below, variant === 'member' && styles.belowMember]}>{buttons}</View>
      {props.children}
    </>
  ) : (
    props.children
  );
  const { over, accent, accentA, text, faint } = useDev2();
  const edge = variant === 'member' ? 14 : 12;
  const edges = { paddingTop: edge, paddingBottom: children ? 0 : edge };
  const look = {
    box: [styles.line, edges, !right && styles.wide],
    title: [dev2Text(variant === 'plain' ? 'body' : 'row.title'), { color: text }],
    detail: [dev2Text('chip'), styles.sub, { color: subAccent ? accent.text : faint }],
    oneLine: true,
  };
  // Buttons stand beside the pressable part, not in it, where a screen reader or the Tab key could not tell them apart.
  return (
    <View style={lit && { backgroundColor: accentA(0.08) }}>
      <View style={styles.whole}>
        <PlainRow
          look={look}
          icon={face}
          title={title}
          detail={sub}
          end={onPress && !right ? <GChevron size={16} color={faint} /> : null}
          label={label}
          onPress={onPress}
          android_ripple={{ color: over(0.06) }}
        />
        {right && (
          <Right onPress={onPress} style={[styles.right, edges]}>
            {right}
          </Right>
        )}
      </View>
      {children && <View style={[styles.under, { paddingBottom: edge }]}>{children}</View>}
    </View>
  );
}

type RightProps = Pick<Props, 'onPress'> & { style: StyleProp<ViewStyle>; children: ReactNode };

/** What can't be pressed by itself there, such as a tag, leaves the press to the row. */
function Right({ onPress, ...rest }: RightProps) {
  return onPress ? <Pressable accessible={false} tabIndex={-1} onPress={onPress} {...rest} /> : <View {...rest} />;
}

const styles = StyleSheet.create({
  whole: { flexDirection: 'row', alignItems: 'center' },
  line: { flex: 1, gap: 12, paddingLeft: 16 },
  wide: { paddingRight: 16 },
  sub: { marginTop: 2 },
  right: { maxWidth: '60%', paddingLeft: 12, paddingRight: 16 },
  under: { paddingHorizontal: 16 },
  below: { marginTop: 10, marginLeft: 46 }, // under the name
  belowMember: { marginLeft: 52 }, // whose face is larger
});
