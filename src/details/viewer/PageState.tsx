/*
 * Covers a viewer page with either a spinner or a line of text, depending on what viewerLoadLine
 * makes of the load state. A retry button joins the text only after a failure.
 */
import { StyleSheet, View } from 'react-native';
import type { ViewerItem } from '@/conversation/attach/viewerHandoff';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { icon, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Pill } from '@/ui/classic/Pill';
import { Spinner } from '@/ui/classic/Tick';
import { type ViewerLoadState, viewerLoadLine } from './viewerLoad';

type Props = { st: ViewerLoadState; kind: ViewerItem['kind']; onRetry: () => void };

/** What a page shows while it has nothing to draw. */
export function PageState({ st, kind, onRetry }: Props) {
  const { c } = useTheme();
  const line = viewerLoadLine(st, kind);
  // No line means that there is nothing to say yet, so the spinner stands in, with a spoken label
  // that names the kind.
  if (line === null) {
    return (
      <View accessible role="progressbar" aria-label={`Loading the ${kind}`} style={styles.whole}>
        <Spinner size={icon.lg} color={c['text.muted']} />
      </View>
    );
  }
  // The ground is slightly see-through, so a small picture drawn beneath it still shimmers through
  // while the text stays readable.
  return (
    <View style={[styles.whole, { backgroundColor: alpha(c['bg.page'], 0.8) }]}>
      <Text variant="body.sm" aria-live="polite" color={c['text.muted']} style={styles.line}>
        {line}
      </Text>
      {st.s === 'failed' && <Pill kind="out" label="Try again" onPress={onRetry} />}
    </View>
  );
}

/**
 * With box-none the cover itself takes no touches, so taps and drags reach the page's gestures
 * while the retry button can still be pressed.
 */
const styles = StyleSheet.create({
  whole: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space[7],
    paddingHorizontal: space.gutter,
    pointerEvents: 'box-none',
  },
  line: { textAlign: 'center' },
});
