import { createContext, use, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { shadow } from '@/design/tokens/dev2Shadows';
import { radius, space } from '@/design/tokens/dev2Scales';

/** Whether the screen lies over another one, which shows through until it is there. */
export const OverOthers = createContext(false);

/** Most screens are there before anybody would notice that they weren't. */
const NOTICED_MS = 150;

const LINES = ['88%', '72%', '88%', '72%'] as const;

/** Stands for a screen whose code is on its way. Only in a browser: a phone has the whole app. */
export function Opening() {
  const palette = useDev2();
  const { page, tile } = palette;
  const { top } = useSafeAreaInsets();
  const isOver = use(OverOthers);
  const [isNoticed, setNoticed] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setNoticed, NOTICED_MS, true);
    return () => clearTimeout(timer);
  }, []);
  if (isOver && !isNoticed) return null;
  const place = isOver ? [styles.sheet, { boxShadow: shadow.sheet(palette) }] : [styles.page, { paddingTop: top + 70 }];
  return (
    <View style={[place, { backgroundColor: page }]}>
      {isNoticed && (
        <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading" style={styles.lines}>
          <View style={[styles.title, { backgroundColor: tile }]} />
          {LINES.map((width, index) => (
            <View key={index} style={[styles.line, { width, backgroundColor: tile }]} />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingHorizontal: space.gutter },
  sheet: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    paddingTop: space.sectionTop,
    paddingBottom: 70,
    paddingHorizontal: space.gutter,
    borderTopLeftRadius: radius.xl,
    borderTopRightRadius: radius.xl,
  },
  lines: { gap: space.g16 },
  title: { width: '60%', height: 26, borderRadius: 8 },
  line: { height: 16, borderRadius: 8 },
});
