/*
 * Times a thousand lines drawn through DText against the same lines in a plain Text with a fixed
 * style. For each kind, drawOnce mounts the list in a fresh root under the theme provider, times
 * that, and then times a change of accent, which reaches the lines as their colour. The list's
 * effect leaves the current theme in a shared object, which is how code outside React gets at
 * setAccent.
 */
import { useEffect } from 'react';
import { createRoot } from 'react-dom/client';
import { StyleSheet, Text } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { type ThemeContextValue, useTheme } from '@/design/theme/ThemeContext';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { DText } from '@/design/type/DText';
import { compare, drawingTime } from './compare';

const lines = Array.from({ length: 1000 }, (_, i) => `Line ${i}`);
const styles = StyleSheet.create({
  body: { fontFamily: 'Geologica-Regular', fontSize: 14.5, lineHeight: 22, letterSpacing: 0 },
});

const Ours = ({ color, words }: { color: string; words: string }) => <DText color={color}>{words}</DText>;
const Bare = ({ color, words }: { color: string; words: string }) => (
  <Text style={[styles.body, { color }]}>{words}</Text>
);

/**
 * The effect in List must have filled this before the second timing; with no theme the optional
 * call does nothing, and an idle step would be timed.
 */
const shown: { theme?: ThemeContextValue } = {};

function List({ of: Line }: { of: typeof Ours }) {
  const theme = useTheme();
  useEffect(() => void (shown.theme = theme), [theme]);
  const color = useDev2().accent.text;
  return lines.map((words) => <Line key={words} color={color} words={words} />);
}

function drawOnce(Line: typeof Ours) {
  const frame = document.body.appendChild(document.createElement('div'));
  const root = createRoot(frame);
  const first = drawingTime(() =>
    root.render(
      <ThemeProvider>
        <List of={Line} />
      </ThemeProvider>,
    ),
  );
  // From ocean it goes to plum and from anything else to ocean, so the accent set always differs
  // from the present one.
  const next = drawingTime(() => shown.theme?.setAccent(shown.theme.accent === 'ocean' ? 'plum' : 'ocean'));
  root.unmount();
  frame.remove();
  return { first, next };
}

/** Milliseconds to draw a thousand texts, and to draw them again in another accent. */
export function measure() {
  return compare(drawOnce, Ours, Bare);
}
