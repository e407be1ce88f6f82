import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

type Props = {
  uri?: string | ImageSourcePropType | null;
  /** 0 leaves the photo sharp. */
  blur?: number;
  /** The photo could not be loaded. */
  onError?: () => void;
  children?: ReactNode;
};

/** A photo, blurred and darkened toward its foot, with something on it. It fills its parent. */
export function PhotoGround({ uri, blur = 28, onError, children }: Props) {
  const palette = useDev2();
  return (
    <View style={[styles.ground, { backgroundColor: palette.pageDeep }]}>
      {uri ? (
        <View aria-hidden style={styles.layer}>
          <Image
            source={typeof uri === 'string' ? { uri } : uri}
            resizeMode="cover"
            blurRadius={blur}
            onError={() => onError?.()}
            // A blur fades out at the picture's edges, which therefore lie outside.
            style={[styles.photo, { inset: -blur }]}
          />
        </View>
      ) : null}
      <View style={[styles.layer, backgroundImage(gradient.photoScrim(palette))]} />
      {children ? <Dev2Scope variant="dark">{children}</Dev2Scope> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  photo: { position: 'absolute', filter: 'saturate(1.2)' },
});
