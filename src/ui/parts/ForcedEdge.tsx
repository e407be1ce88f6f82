import { StyleSheet, View } from 'react-native';

type Props = { corner: number; width?: number };

/** Shows only where the system replaces all colours by its own: it leaves a thing no ground, but draws every border. */
export const ForcedEdge = ({ corner, width = 1 }: Props) => (
  <View style={[styles.edge, { borderRadius: corner, borderWidth: width }]} />
);

const styles = StyleSheet.create({
  edge: { ...StyleSheet.absoluteFill, borderColor: 'transparent', pointerEvents: 'none' },
});
