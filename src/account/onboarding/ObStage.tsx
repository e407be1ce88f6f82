import { type ReactNode, useState } from 'react';
import { Image, StatusBar, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter } from '@/design/motion/Enter';
import { MotionList } from '@/design/motion/MotionList';
import { BlurStage } from '@/design/theme/BlurStage';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { rgba } from '@/design/tokens/dev2Shades';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { HALO_SHOTS, OB_PHOTOS, type ObPhoto, SHOT_ASPECT } from './photos';
import { WelcomeHalo } from './WelcomeHalo';

type Mode = 'form' | 'profile' | 'story';

type GroundProps = {
  photo?: ObPhoto;
  /** "form" blurs the photograph most, "story" shows it as it is. */
  mode?: Mode;
  /** The mark over the person in a story's photograph. */
  halo?: boolean;
};

type Props = GroundProps & {
  /** A photograph and the dark palette, whatever the theme. */
  dark?: boolean;
  children?: ReactNode;
};

/** What every screen of signing in and of the first steps stands on. */
export function ObStage({ dark = false, ...stage }: Props) {
  if (!dark) return <Stage {...stage} />;
  return (
    <Dev2Scope variant="dark">
      <Stage {...stage} />
    </Dev2Scope>
  );
}

function Stage({ children, ...ground }: Omit<Props, 'dark'>) {
  const isLight = useDev2().theme === 'light';
  return (
    <BlurStage ground={isLight ? <LitGround /> : <PhotoGround {...ground} />}>
      <StatusBar barStyle={isLight ? 'dark-content' : 'light-content'} />
      {children}
    </BlurStage>
  );
}

/** How far a screen's content keeps from the top and the bottom edge, in dp. */
export function useObInsets(): { top: number; bottom: number } {
  const { top, bottom } = useSafeAreaInsets();
  return { top, bottom };
}

function LitGround() {
  const { raised, accentA } = useDev2();
  const light = `radial-gradient(110% 50% at 85% 0%, ${accentA(0.14)} 0%, ${accentA(0)} 60%)`;
  return <View style={[styles.fill, { backgroundColor: raised }, backgroundImage(light)]} />;
}

/** How far a story's photograph begins above the stage. */
const ABOVE = 12;
/** What a story's card takes of the stage, and how far down a shot its person's chin is. */
const CARD = 360;
const CHIN = 0.5;

/** On a low stage or with large text a story's photograph is smaller, so that the card leaves the face free. */
function useStoryHeight(): { height: number; end: number } {
  const { width, height, fontScale } = useWindowDimensions();
  const room = height - useObInsets().bottom - CARD * fontScale;
  const full = height + ABOVE;
  const shot = Math.min(full, Math.max(width / SHOT_ASPECT, room / CHIN));
  return { height: shot, end: 1 - (full - shot) / height };
}

function PhotoGround({ photo = 'curls', mode = 'form', halo = false }: GroundProps) {
  const palette = useDev2();
  const [hasLoaded, setLoaded] = useState(false);
  const { height, end } = useStoryHeight();
  const { ground, scrim, blur } = modes[mode](palette, end);
  const isStory = mode === 'story';
  return (
    <View style={[styles.fill, styles.clipped, { backgroundColor: ground }]}>
      <MotionList>
        <Enter key={photo} style={isStory ? [styles.story, { height }] : styles.blurred}>
          <Image
            source={OB_PHOTOS[photo]}
            resizeMode="cover"
            blurRadius={blur}
            onLoad={() => setLoaded(true)}
            style={isStory ? styles.photo : styles.saturated}
          />
          {isStory && halo && <WelcomeHalo shot={HALO_SHOTS[photo]} />}
        </Enter>
      </MotionList>
      {isStory && hasLoaded && <Following halo={halo} />}
      <View style={[styles.fill, backgroundImage(`linear-gradient(to bottom, ${scrim})`)]} />
    </View>
  );
}

/** Has the photographs of the other stories loaded by the time they are shown. */
function Following({ halo }: { halo: boolean }) {
  const keys = Object.keys(OB_PHOTOS) as ObPhoto[];
  const files = keys.flatMap((key) => (halo ? [OB_PHOTOS[key], HALO_SHOTS[key].person] : [OB_PHOTOS[key]]));
  return files.map((file, index) => <Image key={index} source={file} style={styles.unseen} />);
}

const modes = {
  form() {
    const { pageDeep } = DEV2_BASE.dark;
    return {
      ground: pageDeep,
      blur: 28,
      scrim: stops(pageDeep, [0.5, 0], [0.72, 45], [0.94, 100]),
    };
  },
  profile: ({ page }: Dev2Palette) => ({
    ground: page,
    blur: 26,
    scrim: stops(page, [0.35, 0], [0.5, 50], [0.92, 100]),
  }),
  /** A photograph that ends above the stage's end fades out. */
  story: ({ page }: Dev2Palette, end: number) => ({
    ground: page,
    blur: 0,
    scrim: stops(page, [0.4, 0], [0, 25], [0, 45], end < 1 ? [1, 100 * end] : [0.85, 100]),
  }),
};

const stops = (colour: string, ...at: [alpha: number, percent: number][]) =>
  at.map(([alpha, percent]) => `${rgba(colour, alpha)} ${percent}%`).join(', ');

const styles = StyleSheet.create({
  fill: StyleSheet.absoluteFill,
  clipped: { overflow: 'hidden' },
  story: { position: 'absolute', top: -ABOVE, left: 0, right: 0 },
  // A blur fades out at the picture's edges, which therefore lie outside.
  blurred: { position: 'absolute', inset: -30 },
  // Without a size of its own a picture would be as large as its file.
  photo: { width: '100%', height: '100%' },
  saturated: { width: '100%', height: '100%', filter: 'saturate(1.2)' },
  unseen: { position: 'absolute', width: 1, height: 1, opacity: 0 },
});
