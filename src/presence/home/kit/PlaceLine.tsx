/*
 * Draws a pin beside a muted text, which may run over more than one line if the hook allows it.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { type } from '@/design/tokens/dev2Type';
import { DText } from '@/design/type/DText';
import { FirstLine } from '@/design/type/FirstLine';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { IconPin } from './icons';

/** Where somebody is and what they are doing there. */
export function PlaceLine({ children }: { children: string }) {
  const { muted } = useDev2();
  const lines = useRoomyLine();
  // The pin's box gets the line height of the text, so the pin keeps to the first line when the
  // text wraps.
  return (
    <View style={styles.line}>
      <FirstLine lineHeight={type.meta.lineHeight}>
        <IconPin size={12} strokeWidth={1.8} color={muted} />
      </FirstLine>
      <DText s="meta" color={muted} numberOfLines={lines} style={styles.words}>
        {children}
      </DText>
    </View>
  );
}

/**
 * Shrinking makes a long text wrap or be cut beside the pin instead of running past the edge.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: space.g4 },
  words: { flexShrink: 1 },
});
