import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

type Props = { height: number; /** From the upper end of what it stands in. */ top?: number };

/** Lies over the upper end of what scrolls, which goes into the page there in place of being cut. */
export function TopFade({ height, top = 0 }: Props) {
  const { page } = useDev2();
  const fade = backgroundImage(`linear-gradient(to bottom, ${page}, ${alpha(page, 0)})`);
  return <View aria-hidden style={[styles.fade, { top, height }, fade]} />;
}

const styles = StyleSheet.create({
  fade: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
});
