import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { PressableProps } from '@/design/motion/AnsweringPressable';
import { Press } from '@/design/motion/Press';
import { DText, type DTextProps } from '@/design/type/DText';

export type TileLook = {
  /** Around both: the gap, the insets, and a fill. */
  box: StyleProp<ViewStyle>;
  /** What the icon alone stands on. */
  well?: StyleProp<ViewStyle>;
  /** How the label is set. */
  text: DTextProps;
  /** The opacity while it is disabled. */
  dim?: number;
};

type Props = Omit<PressableProps, 'children' | 'style'> & {
  look: TileLook;
  label: string;
  /** The icon. */
  children: ReactNode;
};

/** An icon over its label, pressed as one. */
export function TileButton({ look: { box, well, text, dim = 0.5 }, label, children, ...press }: Props) {
  return (
    <Press
      accessibilityRole="button"
      {...press}
      accessibilityLabel={press.accessibilityLabel ?? label}
      style={[styles.box, box, press.disabled && { opacity: dim }]}
    >
      {well ? <View style={[styles.well, well]}>{children}</View> : children}
      <DText {...text} style={[styles.label, text.style]}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center' },
  well: { alignItems: 'center', justifyContent: 'center' },
  label: { textAlign: 'center' },
});
