import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter, useSheetMotion } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { darkRgba } from '@/design/tokens/dev2Shades';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { clipped } from '@/platform/screen/clipped';
import { SheetClose } from '@/ui/dev2/Sheet';
import { SheetHandle } from '@/ui/dev2/SheetHandle';
import { Beside } from '@/ui/parts/Beside';

type Props = {
  title: string;
  sub: string;
  /** Called once, when the sheet has left. */
  onClose: () => void;
  /** Stays below the children when these scroll. */
  footer: ReactNode;
  children: ReactNode;
  /** Where the panel begins under an ordinary status bar, in dp. Without it, it is as high as its content. */
  top?: number;
};

/** The frame of the sheets that change or ask how somebody is. It is a plain one: their cards are the glass. */
export function StatusSheet({ title, sub, onClose, footer, children, top }: Props) {
  const palette = useDev2();
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const sheet = useSheetMotion(onClose);
  const close = () => sheet.dismiss();
  const panel = {
    minHeight: top === undefined ? undefined : height - (top - size.statusBar + insets.top),
    maxHeight: height * 0.92,
    paddingBottom: Math.max(insets.bottom, space.gutter),
    backgroundColor: palette.page,
    borderTopColor: palette.hair.soft,
    boxShadow: shadow.sheet(palette),
  };
  const scrim = darkRgba(palette.theme, DEV2_BASE.dark.well, 0.5);
  return (
    <View style={styles.host}>
      <Beside onPress={close}>
        <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: scrim }, sheet.scrim]} />
      </Beside>
      <Animated.View onLayout={sheet.onLayout} style={[styles.panel, panel, sheet.panel]}>
        <View style={[styles.below, { backgroundColor: palette.page }]} />
        <SheetHandle sheet={sheet} onLost={(speed) => sheet.release(0, speed)} />
        <View style={styles.header}>
          <View style={styles.words}>
            <DText s="title.sheet" accessibilityRole="header">
              {title}
            </DText>
            <DText s="label" weight="400" color={palette.muted}>
              {sub}
            </DText>
          </View>
          <SheetClose cross={15} onPress={close} />
        </View>
        <ScrollView showsVerticalScrollIndicator={false} keyboardShouldPersistTaps="handled">
          <Enter>{children}</Enter>
        </ScrollView>
        {footer}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  host: { flex: 1, justifyContent: 'flex-end', ...clipped },
  panel: {
    paddingHorizontal: space.sheetGutter,
    borderTopWidth: 1,
    borderTopLeftRadius: radius.xl,
    borderTopRightRadius: radius.xl,
  },
  /** Keeps the screen beneath covered while the panel is pulled or swings up. */
  below: { position: 'absolute', top: '100%', left: 0, right: 0, height: 400, pointerEvents: 'none' },
  header: { flexDirection: 'row', gap: space.g10, marginBottom: space.g12 },
  words: { flex: 1, minWidth: 0, gap: space.g4 },
});
