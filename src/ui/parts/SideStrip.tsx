import { ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';

type Props = Omit<ScrollViewProps, 'horizontal'> & {
  /** The page's margin, over which the strip reaches to the edges of the screen: that is where the rest comes from. */
  margin?: number;
};

/** Things side by side, which scroll where there is no room for all. */
export function SideStrip({ margin = 0, style, contentContainerStyle, ...scroll }: Props) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      {...scroll}
      style={[styles.strip, { marginHorizontal: -margin }, style]}
      contentContainerStyle={[{ paddingHorizontal: margin }, contentContainerStyle]}
    />
  );
}

const styles = StyleSheet.create({ strip: { flexGrow: 0 } });
