import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';

type HeadProps = { center?: boolean; style?: StyleProp<TextStyle>; children: ReactNode };

/** What has come out. It is spoken as soon as it shows. */
export function RevealHead({ children, ...look }: HeadProps) {
  return (
    <GText
      size={28}
      lh={34}
      weight="700"
      accessibilityRole="header"
      aria-live="polite"
      maxFontSizeMultiplier={1.25}
      {...look}
    >
      {children}
    </GText>
  );
}

/** What comes next, at the foot of the page. */
export function NextLine({ children }: { children: string }) {
  const t = useTrivia();
  return (
    <View style={styles.next}>
      <GText size={13} center tabular color={t.w(0.7)}>
        {children}
      </GText>
    </View>
  );
}

const styles = StyleSheet.create({
  next: { flexGrow: 1, justifyContent: 'flex-end', minHeight: 44, paddingTop: 12 },
});
