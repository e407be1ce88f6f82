/*
 * Draws the brand mark on a larger glow, which is positioned absolutely and so leaves the group's
 * size to the mark.
 */
import { StyleSheet, View } from 'react-native';
import { BrandMark } from '@/design/brand/BrandMark';
import { Glow } from './Glow';

/** The mark on its glow. */
export function MarkHex() {
  return (
    <View style={styles.group}>
      <Glow size={220} />
      <BrandMark size={108} colourway="night" animate />
    </View>
  );
}

const styles = StyleSheet.create({ group: { alignItems: 'center', justifyContent: 'center' } });
