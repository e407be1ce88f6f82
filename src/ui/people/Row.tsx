import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { GChevron } from './glyphs';

type Props = {
  face?: ReactNode;
  title: string;
  sub?: string;
  subAccent?: boolean;
  /** In place of the arrow that a pressable row has. */
  right?: ReactNode;
  onPress?: () => void;
  variant?: 'list' | 'member' | 'plain';
  /** Stands out for a while, as for a person who has just come. */
  lit?: boolean;
  /** What is read out in place of the title and the line under it. */
  label?: string;
  /** Under the line. What is in there can be pressed by itself. */
  children?: ReactNode;
};

export function Row({ title, sub, onPress, variant = 'list', lit = false, label, children, ...line }: Props) {
  const { over, accentA } = useDev2();
  const edge = variant === 'member' ? 14 : 12;
  const lineStyle = [styles.line, { paddingTop: edge, paddingBottom: children ? 0 : edge }];
  const content = <Line {...line} title={title} sub={sub} isPlain={variant === 'plain'} isPressable={!!onPress} />;
  return (
    <View style={lit && { backgroundColor: accentA(0.08) }}>
      {onPress ? (
        <Press
          accessibilityRole="button"
          accessibilityLabel={label ?? (sub ? `${title}, ${sub}` : title)}
          onPress={onPress}
          android_ripple={{ color: over(0.06) }}
          style={lineStyle}
        >
          {content}
        </Press>
      ) : (
        <View style={lineStyle}>{content}</View>
      )}
      {children && <View style={[styles.under, { paddingBottom: edge }]}>{children}</View>}
    </View>
  );
}

type LineProps = Pick<Props, 'face' | 'title' | 'sub' | 'subAccent' | 'right'> & {
  isPlain: boolean;
  isPressable: boolean;
};

function Line({ face, title, sub, subAccent = false, right, isPlain, isPressable }: LineProps) {
  const { accent, faint } = useDev2();
  return (
    <>
      {face}
      <View style={styles.words}>
        <DText s={isPlain ? 'body' : 'row.title'} numberOfLines={1}>
          {title}
        </DText>
        {!!sub && (
          <DText s="chip" color={subAccent ? accent.text : faint} style={styles.sub}>
            {sub}
          </DText>
        )}
      </View>
      {right ?? (isPressable && <GChevron size={16} color={faint} />)}
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  words: { flex: 1 },
  sub: { marginTop: 2 },
  under: { paddingHorizontal: 16 },
});
