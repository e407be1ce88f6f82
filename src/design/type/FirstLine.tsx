import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

type Props = {
  /** Of the text beside it, in dp. */
  lineHeight: number;
  children: ReactNode;
};

/** Stands beside a text in the middle of its first line, whatever the phone's font size. */
export function FirstLine({ lineHeight, children }: Props) {
  const { fontScale } = useWindowDimensions();
  return <View style={[styles.line, { height: lineHeight * fontScale }]}>{children}</View>;
}

const styles = StyleSheet.create({ line: { alignSelf: 'flex-start', justifyContent: 'center' } });
