import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconPin } from './icons';

/** Where somebody is and what they are doing there. */
export function PlaceLine({ children }: { children: string }) {
  const { muted } = useDev2();
  return (
    <View style={styles.line}>
      <IconPin size={12} strokeWidth={1.8} color={muted} />
      <DText s="meta" color={muted} numberOfLines={1} style={styles.words}>
        {children}
      </DText>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.g4 },
  words: { flexShrink: 1 },
});
