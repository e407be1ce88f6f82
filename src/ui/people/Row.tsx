import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { GChevron } from './glyphs';

type Props = {
  face?: ReactNode;
  title: string;
  sub?: string;
  subAccent?: boolean;
  /** In place of the arrow that a pressable row has. What is in there can be pressed by itself. */
  right?: ReactNode;
  onPress?: () => void;
  variant?: 'list' | 'member' | 'plain';
  /** Stands out for a while, as for a person who has just come. */
  lit?: boolean;
  /** What is read out in place of the title and the line under it. */
  label?: string;
  /** Under the line, and pressed by itself, too. */
  children?: ReactNode;
};

export function Row(props: Props) {
  const { title, sub, right, onPress, variant = 'list', lit = false, label, children } = props;
  const { over, accentA } = useDev2();
  const edge = variant === 'member' ? 14 : 12;
  const edges = { paddingTop: edge, paddingBottom: children ? 0 : edge };
  const line = [styles.line, edges, !right && styles.wide];
  // Buttons stand beside the pressable part, not in it, where a screen reader or the Tab key could not tell them apart.
  return (
    <View style={lit && { backgroundColor: accentA(0.08) }}>
      <View style={styles.whole}>
        {onPress ? (
          <Press
            accessibilityRole="button"
            accessibilityLabel={label ?? (sub ? `${title}, ${sub}` : title)}
            onPress={onPress}
            android_ripple={{ color: over(0.06) }}
            style={line}
          >
            <Content {...props} hasArrow={!right} />
          </Press>
        ) : (
          <View style={line}>
            <Content {...props} hasArrow={false} />
          </View>
        )}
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

function Content({ face, title, sub, subAccent = false, variant, hasArrow }: Props & { hasArrow: boolean }) {
  const { accent, faint } = useDev2();
  return (
    <>
      {face}
      <View style={styles.words}>
        <DText s={variant === 'plain' ? 'body' : 'row.title'} numberOfLines={1}>
          {title}
        </DText>
        {!!sub && (
          <DText s="chip" color={subAccent ? accent.text : faint} style={styles.sub}>
            {sub}
          </DText>
        )}
      </View>
      {hasArrow && <GChevron size={16} color={faint} />}
    </>
  );
}

const styles = StyleSheet.create({
  whole: { flexDirection: 'row', alignItems: 'center' },
  line: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12, paddingLeft: 16 },
  wide: { paddingRight: 16 },
  words: { flex: 1 },
  sub: { marginTop: 2 },
  right: { maxWidth: '60%', paddingLeft: 12, paddingRight: 16 },
  under: { paddingHorizontal: 16 },
});
