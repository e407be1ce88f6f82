import { useFocusEffect } from 'expo-router';
import { type ReactNode, useCallback, useState } from 'react';
import { View } from 'react-native';

/** What stood in it leaves its room free until the next visit, so that nothing below moves up under a finger. */
export function KeptRoom({ children }: { children: ReactNode }) {
  const [minHeight, keep] = useState(0);
  useFocusEffect(useCallback(() => () => keep(0), []));
  if (!children && minHeight === 0) return null;
  return (
    <View style={{ minHeight }} onLayout={({ nativeEvent }) => keep(nativeEvent.layout.height)}>
      {children}
    </View>
  );
}
