import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

type Props = {
  why: string;
  /** What the user can do about it. */
  children?: ReactNode;
  /** What stays free under it, in place of the safe area. */
  bottom?: number;
};

/** Stands in the composer's place where the user can't write. */
export function Ended({ why, bottom, children }: Props) {
  const p = useDev2();
  const insets = useSafeAreaInsets();
  return (
    <View
      style={[
        styles.panel,
        { backgroundColor: p.raised, borderColor: p.hair.base, marginBottom: (bottom ?? insets.bottom) + space.g10 },
      ]}
    >
      <DText s="body.sm" color={p.body} accessibilityLiveRegion="polite" style={styles.why}>
        {why}
      </DText>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { marginHorizontal: space.gutter, padding: space.g14, borderWidth: 1, borderRadius: radius.card },
  why: { textAlign: 'center' },
});
