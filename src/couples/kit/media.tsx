import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius } from '@/design/tokens/dev2Scales';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { from0To1 } from '@/within';
import { useCouplesInk } from './couplesInk';

type StripeProps = {
  /** Those of the room, when they aren't given. */
  colours?: readonly [string, string];
  /** Of one stripe. */
  w?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** Stands where a picture is missing, in the size that its style says. */
export function StripeBox({ colours, w = 8, style, children }: StripeProps) {
  const { stripes } = useDev2();
  const { light, meStripes } = useCouplesInk();
  const pair = colours ?? (light ? meStripes : stripes); // the light palette's are its cards' own colour
  const tile = w * 2 * Math.SQRT2;
  return (
    <View
      style={[
        styles.box,
        { backgroundColor: pair[0] },
        backgroundImage(gradient.stripes({ stripes: pair }), tile),
        style,
      ]}
    >
      {children}
    </View>
  );
}

type PhotoProps = Omit<StripeProps, 'colours'> & {
  uri?: string | null;
  /** Bucket and path, under which the phone keeps the picture: its address changes. */
  cacheKey?: string;
  /** What the photo shows. */
  label?: string;
};

/** A photo over stripes, which show until it has loaded, or where there is none. */
export function PhotoBox({ uri, cacheKey, label, children, ...box }: PhotoProps) {
  return (
    <StripeBox {...box}>
      {uri ? (
        <View
          accessible={label !== undefined}
          accessibilityRole={label === undefined ? undefined : 'image'}
          accessibilityLabel={label}
          style={StyleSheet.absoluteFill}
        >
          <MovingPicture uri={uri} cacheKey={cacheKey} style={StyleSheet.absoluteFill} />
        </View>
      ) : null}
      {children}
    </StripeBox>
  );
}

type ThumbProps = {
  uri?: string | null;
  cacheKey?: string;
  /** How much has been watched, from 0 to 1. */
  progress?: number | null;
  w?: number;
  h?: number;
};

export function ProgressThumb({ uri, cacheKey, progress, w = 72, h = 46 }: ThumbProps) {
  return (
    <PhotoBox uri={uri} cacheKey={cacheKey} w={6} style={[styles.thumb, { width: w, height: h }]}>
      {typeof progress === 'number' && (
        <View style={styles.foot}>
          <Filled progress={progress} />
        </View>
      )}
    </PhotoBox>
  );
}

export function ProgressLine({ progress }: { progress: number }) {
  const { hair } = useDev2();
  return (
    <View aria-hidden style={[styles.line, { backgroundColor: hair.base }]}>
      <Filled progress={progress} />
    </View>
  );
}

function Filled({ progress }: { progress: number }) {
  const { accent } = useDev2();
  const width = from0To1(progress) * 100;
  return <View style={[styles.fill, { width: `${width}%`, backgroundColor: accent.base }]} />;
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  thumb: { borderRadius: radius.tile },
  foot: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  line: { height: 3, borderRadius: 2, overflow: 'hidden' },
  fill: { height: 3 },
});
