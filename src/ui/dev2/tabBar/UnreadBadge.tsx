import { StyleSheet, View } from 'react-native';
import { Badge } from '../Badge';

/** Over the top right of an icon, in a box as high as the label bar's highlight. The button's label says the same. */
export function UnreadBadge({ count }: { count: number }) {
  if (count <= 0) return null;
  return (
    <View aria-hidden style={styles.badge}>
      <Badge count={count} />
    </View>
  );
}

const styles = StyleSheet.create({ badge: { position: 'absolute', left: '50%', marginLeft: 6, top: -4 } });
