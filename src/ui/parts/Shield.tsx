import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSettled } from '../useSettled';

const cover = () => <View collapsable={false} style={styles.shield} />;

/** Lies over something new at first: the second of two quick presses would answer it unread. */
export function Shield() {
  return useSettled() ? null : cover();
}

/** Before any screen has stood for a moment, nobody can have pressed anything. */
let hasOneStood = false;

/** The same over each screen that comes to the front, but for the first: the app opens at once. */
export function ScreenShield({ isInFront }: { isInFront: boolean }) {
  const isSettled = useSettled(isInFront);
  const [isFirst, setFirst] = useState(!hasOneStood);
  if (isFirst && !isInFront) setFirst(false); // once something else is in front, it is like the others
  useEffect(() => {
    if (isSettled) hasOneStood = true;
  }, [isSettled]);
  return isSettled || isFirst ? null : cover();
}

const styles = StyleSheet.create({ shield: { ...StyleSheet.absoluteFill, zIndex: 100 } });
