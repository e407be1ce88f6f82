import { StyleSheet, View } from 'react-native';
import type { Radii, SkinLook } from './skinLook';

type Props = { look: SkinLook; radii: Radii };

/** The surface of a piece of glass. It fills its parent and never moves. */
export function GlassSkin({ look }: Props) {
  return <View style={[StyleSheet.absoluteFill, { backgroundColor: look.body, pointerEvents: 'none' }]} aria-hidden />;
}
