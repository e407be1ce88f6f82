/*
 * Draws what a screen shows in place of its content: while it waits, or when there is nothing it
 * can show. The exported components differ in their line of text and their button, and they all go
 * through StateScreen for the page and spacing. None of them loads or retries by itself; the
 * caller picks the state and, for NotLoaded, supplies the retry.
 */
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Shimmer } from '@/design/motion/Shimmer';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useBack } from './back';
import { Button } from './dev2/Button';
import { Page } from './dev2/settings/Page';

/** Stands until the screen knows what it shows. The label says what is loading, as "Loading chat". */
export function Waiting({ title, label }: { title: string; label: string }) {
  // The two widths repeat, so the index is the key; the width would give duplicate keys.
  return (
    <StateScreen title={title}>
      <View accessible accessibilityRole="progressbar" accessibilityLabel={label} style={styles.parts}>
        <Shimmer width="60%" height={26} />
        <Shimmer width="35%" height={12} />
        {(['88%', '72%', '88%', '72%'] as const).map((width, i) => (
          <Shimmer key={i} width={width} height={16} />
        ))}
      </View>
    </StateScreen>
  );
}

export function NotYours({ title }: { title: string }) {
  return <StateScreen title={title} line="You're no longer in that circle." />;
}

export function NoCircle({ title }: { title: string }) {
  // With replace, the new route takes this screen's place, so going back doesn't lead to this dead
  // end again.
  return (
    <StateScreen title={title} line="You're not in a circle yet.">
      <Button variant="secondary" label="Start a circle" onPress={() => router.replace('/new/name')} />
    </StateScreen>
  );
}

export function NotHere({ title, line = "We can't find this." }: { title: string; line?: string }) {
  const back = useBack();
  // A screen opened straight from a link may have nothing to go back to; the button then leads to
  // /sky instead.
  return (
    <StateScreen title={title} line={line}>
      <Button variant="secondary" label="Back" onPress={() => (back.show ? back.go() : router.replace('/sky'))} />
    </StateScreen>
  );
}

type FailedProps = { title: string; line: string; busy: boolean; onRetry: () => void };

export function NotLoaded({ title, line, busy, onRetry }: FailedProps) {
  // The caller owns busy and must clear it when the retry ends, or the button stays busy.
  return (
    <StateScreen title={title} line={line}>
      <Button variant="secondary" label="Try again" busy={busy} onPress={onRetry} />
    </StateScreen>
  );
}

type Props = { title: string; line?: string; children?: ReactNode };

function StateScreen({ title, line, children }: Props) {
  const { muted } = useDev2();
  // Only a missing line is skipped; an empty string would still take a row and its gap.
  return (
    <Page title={title} bottom={20}>
      <View style={styles.parts}>
        {line !== undefined && <DText color={muted}>{line}</DText>}
        {children}
      </View>
    </Page>
  );
}

const styles = StyleSheet.create({ parts: { gap: space.g16 } });
