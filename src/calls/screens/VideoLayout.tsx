/*
 * Stacks a video call in layers: a ground, the pictures over the whole screen, and on top a column
 * with name, clock and connection at its head and the note and panel at its foot. It keeps no
 * state of its own: what changes comes in through the props, and a press on the swap button goes
 * out through `onSwap`. As the top layer covers the pictures entirely, its containers have to let
 * touches through.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/ThemeContext';
import type { AccentKey } from '@/design/tokens/accents';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { RollingNumber } from '@/ui/classic/dates/RollingNumber';
import { IconCalendar, IconSpark, IconSync } from '@/ui/classic/icons';
import { RoundButton } from '@/ui/parts/RoundButton';
import { CallGround } from '../kit/CallGround';
import { Pill } from './Pill';

type Props = {
  name: string;
  clock: string;
  /** The other one is there. */
  good: boolean;
  /**
   * Null leaves the pill out; an empty string would still draw one with only the icon in it.
   */
  note: string | null;
  /** The pictures. */
  stage: ReactNode;
  showSwap?: boolean;
  /** None while the controls are hidden. */
  panel: ReactNode;
  /**
   * Without it no swap button is drawn, even where `showSwap` is true.
   */
  onSwap?: () => void;
  aura: AccentKey | null;
};

/** A call between two with pictures, which fill the screen behind everything else. */
export function VideoLayout({ name, clock, good, note, stage, showSwap = true, panel, onSwap, aura }: Props) {
  const { c } = useTheme();
  // The insets are added to the layout's own padding and not to the pictures: with a top inset of
  // 47 the head starts at 60, while the stage still reaches the screen's edge.
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View style={styles.screen}>
      <CallGround accent={aura} />
      <View style={StyleSheet.absoluteFill}>{stage}</View>
      <View style={[styles.parts, { paddingTop: top + 13, paddingBottom: bottom + 16 }]}>
        <View style={styles.head}>
          <View style={styles.words}>
            <View style={[styles.title, { backgroundColor: c.scrim }]}>
              <Text variant="display.2" numberOfLines={1} accessibilityRole="header" style={styles.name}>
                {name}
              </Text>
              <RollingNumber value={clock} variant="micro" color={c.gold} style={styles.clock} />
            </View>
          </View>
          <View style={styles.state}>
            {good && (
              <Pill>
                <IconSpark size={11} color={c['ink.on']} />
                <Text variant="micro" color={c['ink.on']}>
                  Good connection
                </Text>
              </Pill>
            )}
            {showSwap && onSwap && (
              <RoundButton
                look={{ size: 44, box: { backgroundColor: c.scrim }, ink: c['ink.on'] }}
                label="Swap the two pictures"
                onPress={onSwap}
              >
                <IconSync size={18} color={c['ink.on']} />
              </RoundButton>
            )}
          </View>
        </View>
        <View style={styles.foot}>
          {note !== null && (
            <Pill>
              <IconCalendar size={12} color={c['ink.on']} />
              <Text variant="micro" color={c['ink.on']} style={styles.note}>
                {note}
              </Text>
            </Pill>
          )}
          {panel}
        </View>
      </View>
    </View>
  );
}

/**
 * `box-none` lets a touch on an empty stretch fall through to the stage while the children keep
 * theirs; `words` is `none`, so that not even the name stops one. Without these the column would
 * swallow presses meant for the pictures.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  parts: { flex: 1, justifyContent: 'space-between', paddingHorizontal: space.gutter, pointerEvents: 'box-none' },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: space[6], pointerEvents: 'box-none' },
  words: { flex: 1, alignItems: 'flex-start', pointerEvents: 'none' },
  title: { maxWidth: '100%', paddingHorizontal: 9, paddingVertical: 3, borderRadius: 5 },
  name: { fontSize: 17, lineHeight: 22 },
  clock: { fontSize: 10.5 },
  state: { alignItems: 'flex-end', gap: space[4], pointerEvents: 'box-none' },
  foot: { gap: space[6], pointerEvents: 'box-none' },
  note: { flexShrink: 1, fontSize: 12 },
});
