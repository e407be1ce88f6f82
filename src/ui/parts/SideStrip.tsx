import { ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';

type Props = Omit<ScrollViewProps, 'horizontal'> & {
  /** The page's margin, over which the strip reaches to the edges of the screen: that is where the rest comes from. */
  margin?: number;
  /** How far above and below its things a finger still hits them: nothing outside of a strip can be hit. */
  reach?: number;
};

/** Things side by side, which scroll where there is no room for all. */
export function SideStrip({ margin = 0, reach = 0, style, contentContainerStyle, ...scroll }: Props) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      {...scroll}
      style={[styles.strip, { marginHorizontal: -margin, marginVertical: -reach }, style]}
      contentContainerStyle={[{ paddingHorizontal: margin, paddingVertical: reach }, contentContainerStyle]}
    />
  );
}

const styles = StyleSheet.create({ strip: { flexGrow: 0 } });
