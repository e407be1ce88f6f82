/*
 * Puts a back button, a title of up to two lines and an optional extra into a `HeadBar`.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { icon, slopFor } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useBack } from '@/ui/back';
import { ChevronLeft } from '@/ui/classic/signs';
import { HeadBar } from './HeadBar';

type Props = { title: string; right?: ReactNode };

/** The header of a screen that was opened over another. */
export function PushHead({ title, right }: Props) {
  const { c } = useTheme();
  // Decides both whether there is a button and what it does; without one the title moves to the
  // start.
  const back = useBack();
  return (
    <HeadBar>
      {back.show && (
        <Pressable accessibilityRole="button" accessibilityLabel="Back" hitSlop={slopFor(icon.md)} onPress={back.go}>
          <ChevronLeft size={icon.md} color={c['text.primary']} />
        </Pressable>
      )}
      <Text variant="title.bar" accessibilityRole="header" numberOfLines={2} style={styles.title}>
        {title}
      </Text>
      {right}
    </HeadBar>
  );
}

/**
 * The title takes the free width, which pushes `right` to the far edge and makes long titles wrap.
 */
const styles = StyleSheet.create({ title: { flex: 1 } });
