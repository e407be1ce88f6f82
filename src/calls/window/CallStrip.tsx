/*
 * Draws a bar over the other screens while a call is under way or rings. The stores for state,
 * target and ring and the current path go into callStrip, which decides whether there is a bar,
 * what it says and where it leads. A press hands that route to reopen, together with isCall as the
 * test for a call's screen.
 */
import { router, usePathname } from 'expo-router';
import { StatusBar, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Press } from '@/design/motion';
import { useTheme } from '@/design/theme/ThemeContext';
import { icon, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useStore } from '@/store';
import { IconPhone } from '@/ui/dev2/icons';
import { useCalls } from '../CallContext';
import type { Screen } from '@/ui/flows/takeAway';
import { useReopen } from '../screens/useReopen';
import { callStrip } from './windowRules';

/** Says that there is a call, and leads back to it. */
export default function CallStrip() {
  const { c } = useTheme();
  const { top } = useSafeAreaInsets();
  const reopen = useReopen();
  const calls = useCalls();
  const [state, target, ring] = [useStore(calls.state), useStore(calls.target), useStore(calls.incoming)];
  const strip = callStrip(state, target?.name, ring, usePathname());
  // Comes after all the hooks, since React needs them to run in the same order on each render.
  if (!strip) return null;
  const ink = c['call.strip.on'];
  // A ring has no separate name, so the second text then shows the whole line. With Noor, it shows
  // what follows the first four letters.
  const { name = '' } = strip;
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={strip.line}
      onPress={() => reopen(isCall, () => router.push(strip.route))}
      style={[styles.strip, { backgroundColor: c['call.strip'], paddingTop: top + space[3] }]}
    >
      <StatusBar barStyle="light-content" />
      <View style={styles.icon}>
        <IconPhone size={icon.xs} color={ink} />
      </View>
      {name !== '' && (
        <Text variant="micro" weight="600" color={ink} numberOfLines={1} style={styles.name}>
          {name}
        </Text>
      )}
      <Text variant="micro" weight="600" tabular color={ink} numberOfLines={1} style={styles.rest}>
        {strip.line.slice(name.length).replace(/^ /, '\u00A0') /* a browser cuts off a space */}
      </Text>
    </Press>
  );
}

/** Not the sheet that plans one. */
const isCall = ({ name, params }: Screen) => name === 'call/[view]' && Object(params).view !== 'schedule';

/**
 * In a narrow row the rest gives way first, as the name keeps its width up to 35%.
 */
const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 32,
    paddingBottom: space[3],
    paddingHorizontal: space.gutter,
  },
  icon: { marginRight: space[3] },
  name: { flexShrink: 0, maxWidth: '35%' }, // a long one leaves room for the clock
  rest: { flexShrink: 1 },
});
