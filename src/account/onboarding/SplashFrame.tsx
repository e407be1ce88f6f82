/*
 * Draws the start screen: the mark in the exact middle, the name below it, a glow behind and a
 * shimmering bar near the bottom. It takes no props and doesn't know how far the start has come;
 * whoever renders it decides when it goes. Screen readers get the whole frame as one image with
 * the app's name.
 */
import { StyleSheet, View } from 'react-native';
import { OT } from './texts';
import { brand } from '@/design/brand/brand';
import { Grow } from '@/design/motion/Ascend';
import { Enter } from '@/design/motion/Enter';
import { Shimmer } from '@/design/motion/Shimmer';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE, DEV2_PLUM } from '@/design/tokens/dev2Colours';
import { rgba } from '@/design/tokens/dev2Shades';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { DEV2_ONBOARDING } from '@/ui/people/dev2Onboarding';
import { BrandMark } from '@/design/brand/BrandMark';

const MARK = 120;
/**
 * Exported so that other code can use the very same ground colour as the frame.
 */
export const SPLASH_GROUND = DEV2_BASE.dark.pageDeep;

const { size, alpha, stop, top } = DEV2_ONBOARDING.splashGlow;
const { deep } = DEV2_PLUM;
/**
 * Built once at load, since neither colour nor size depends on the theme.
 */
const glow = `radial-gradient(circle closest-side, ${rgba(deep, alpha)} 0%, ${rgba(deep, 0)} ${stop}%)`;

/** What the app shows of itself while it starts, dark in every theme. */
export function SplashFrame() {
  return (
    <Dev2Scope variant="dark">
      <View accessible accessibilityRole="image" accessibilityLabel={brand.name} style={styles.frame}>
        <View style={[styles.glow, backgroundImage(glow)]} />
        <View style={styles.centre}>
          <Grow>
            <BrandMark size={MARK} colourway="night" animate />
          </Grow>
          <View style={styles.name}>
            <Enter>
              <Name />
            </Enter>
          </View>
        </View>
        <View style={styles.bar}>
          <Shimmer width={120} height={3} radius={2} />
        </View>
      </View>
    </Dev2Scope>
  );
}

/**
 * A component of its own because useDev2 has to run below the Dev2Scope to get the dark palette.
 */
function Name() {
  return (
    <OT size={34} lh={40} weight="600" center color={useDev2().text}>
      {brand.name}
    </OT>
  );
}

/**
 * The name is positioned absolutely so that it doesn't push the mark off the middle. Its offset is
 * 142 - 60 = 82 below the middle, which is 22 below the mark's lower edge.
 */
const styles = StyleSheet.create({
  frame: { ...StyleSheet.absoluteFill, overflow: 'hidden', backgroundColor: SPLASH_GROUND },
  glow: {
    position: 'absolute',
    left: '50%',
    top,
    width: size,
    height: size,
    marginLeft: -size / 2,
    marginTop: -size / 2,
    borderRadius: size / 2,
  },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  name: { position: 'absolute', top: '50%', left: 0, right: 0, marginTop: 142 - MARK / 2 },
  bar: { position: 'absolute', left: 0, right: 0, bottom: 46, alignItems: 'center' },
});
