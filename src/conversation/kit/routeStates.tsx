/*
 * Gives a screen something to show when it has no content of its own: still loading, no longer a
 * member, no circle at all, or nothing found. Each state only picks a line and a button, and
 * StateScreen puts them under the same header and spacing.
 */
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Body } from './Body';
import { PushHead } from './PushHead';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useBack } from '@/ui/back';
import { Button } from '@/ui/classic/Button';
import { SkeletonPage } from '@/ui/classic/Skeleton';

/** Stands until the screen knows what it shows. The label says what is loading, as "Loading chat". */
export function Waiting({ title, label }: { title: string; label: string }) {
  return (
    <StateScreen title={title}>
      <SkeletonPage label={label} />
    </StateScreen>
  );
}

export function NotYours({ title }: { title: string }) {
  return <StateScreen title={title} line="You're no longer in that circle." />;
}

export function NoCircle({ title }: { title: string }) {
  // The new screen replaces this one, so going back from it does not lead to this dead end again.
  return (
    <StateScreen title={title} line="You're not in a circle yet.">
      <Button kind="secondary" label="Start a circle" onPress={() => router.replace('/new/name')} />
    </StateScreen>
  );
}

export function NotHere({ title, line = "We can't find this." }: { title: string; line?: string }) {
  const back = useBack();
  // A screen opened directly, as from a link, may have nothing beneath it. Then back.show is false
  // and the button replaces the screen with /sky, so it still leads somewhere.
  return (
    <StateScreen title={title} line={line}>
      <Button kind="secondary" label="Back" onPress={() => (back.show ? back.go() : router.replace('/sky'))} />
    </StateScreen>
  );
}

type Props = { title: string; line?: string; children?: ReactNode };

function StateScreen({ title, line, children }: Props) {
  const { c } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // The bottom inset is added to the space under the body, which keeps the last button clear of
  // the system's own bar.
  return (
    <View style={[styles.page, { backgroundColor: c['bg.page'] }]}>
      <PushHead title={title} />
      <Body gap={space[9]} bottom={bottom + space[11]}>
        {line !== undefined && <Text color={c['text.muted']}>{line}</Text>}
        {children}
      </Body>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
