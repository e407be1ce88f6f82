import type { ReactNode, Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';
import { ThreadDay } from '../messages/ThreadDay';

type Props = {
  ref?: Ref<View>;
  /** The first of several that stand together. */
  first: boolean;
  /** The day that begins with it. */
  day: string | null;
  children: ReactNode;
};

/** Places one line of a chat under the one before. */
export function LineShell({ ref, first, day, children }: Props) {
  return (
    <View ref={ref} collapsable={false} style={[styles.line, first && styles.apart]}>
      {day !== null && <ThreadDay label={day} />}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { paddingTop: 2, paddingHorizontal: space.gutter, gap: space.g14 },
  apart: { paddingTop: space.g14 },
});
