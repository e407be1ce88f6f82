/*
 * Lays out a page's top bar: a back button, a title of one line and whatever the page puts at the
 * right. Where a side has nothing to show, an empty slot as wide as the back button holds its
 * place, so that the title stays in the middle.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useBack } from '@/ui/back';
import { GBack } from './glyphs';
import { onDeepInk } from './inks';
import { RoundButton } from './RoundButton';

/**
 * One number for button and empty slot: if they differed, the title would shift between pages.
 */
const SLOT = 40;

type Props = {
  title?: string;
  /** In place of the way back that the screen has anyway. */
  onBack?: () => void;
  right?: ReactNode;
  /** Stands on a deep ground. */
  glass?: boolean;
};

export function TopBar({ title, onBack, right, glass = false }: Props) {
  const palette = useDev2();
  // The caller's onBack comes first, both in showing the button and in what it does. Without it,
  // show and go from here decide.
  const back = useBack();
  // Title and back arrow share this ink.
  const ink = glass ? onDeepInk(palette).strong : palette.text;
  return (
    <View style={[styles.bar, { paddingHorizontal: glass ? space.sheetGutter : space.gutter }]}>
      {onBack || back.show ? (
        <RoundButton
          label="Back"
          icon={(color) => <GBack size={18} color={color} />}
          onPress={onBack ?? back.go}
          size={SLOT}
          ground={palette.over(glass ? 0.08 : 0.06)}
          edge={palette.over(glass ? 0.14 : 0.09)}
          color={ink}
        />
      ) : (
        <View style={styles.slot} />
      )}
      {!!title && (
        <DText s="name" weight="600" color={ink} numberOfLines={1} accessibilityRole="header" style={styles.title}>
          {title}
        </DText>
      )}
      {right || <View style={styles.slot} />}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { marginTop: 4, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  title: { flexShrink: 1, minWidth: 0, textAlign: 'center' },
  slot: { width: SLOT, height: SLOT },
});
