/*
 * Draws a pressable face with a label below it. The initial on a toned disc is the base, and a
 * photo covers it once there is one. Whatever ring the caller passes in is drawn before the disc,
 * inside the same square box. The name feeds just the initial, while the visible label and the
 * spoken one are given separately.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { type Dev2Tone, dev2Tone } from '@/design/tokens/dev2People';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { initialOf } from '@/design/type/initial';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { BUBBLE } from './MomentRing';

/**
 * The disc leaves (64 - 52) / 2 = 6 free on each side of the box. A ring of radius 29 with a line
 * of 2.5 begins at 27.75 from the centre, clear of the disc's edge at 26.
 */
const FACE = 52;

type Props = {
  userId: string | null;
  name: string;
  tone: Dev2Tone;
  label: string;
  look?: 'dim' | 'warning';
  spoken: string;
  /** The ring around the face. */
  children?: ReactNode;
  onPress: () => void;
};

/** Somebody's face in the row of moments. */
export function MomentBubble({ userId, name, tone, label, look, spoken, children, onPress }: Props) {
  const p = useDev2();
  const { bg, fg } = dev2Tone(tone, p);
  const photo = usePersonPhoto(userId);
  // The look recolours the label alone; the disc keeps the colours of its tone.
  const ink = look === 'warning' ? p.warning : look === 'dim' ? p.muted : p.text;
  return (
    <Press accessibilityRole="button" accessibilityLabel={spoken} onPress={onPress} style={styles.bubble}>
      <View style={styles.face}>
        {children}
        <View style={[styles.disc, { backgroundColor: bg }]}>
          <DText s="row.strong" color={fg} allowFontScaling={false}>
            {initialOf(name)}
          </DText>
          {photo && <MovingPicture uri={photo} style={StyleSheet.absoluteFill} />}
        </View>
      </View>
      <DText s="micro" color={ink} numberOfLines={2} maxFontSizeMultiplier={1.3} style={styles.label}>
        {label}
      </DText>
    </Press>
  );
}

/**
 * The disc's hidden overflow cuts the photo to a circle; without it the corners of the picture
 * would stick out.
 */
const styles = StyleSheet.create({
  bubble: { width: 68, alignItems: 'center', gap: space.g5 },
  face: { width: BUBBLE, height: BUBBLE, alignItems: 'center', justifyContent: 'center' },
  disc: {
    width: FACE,
    height: FACE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: FACE / 2,
    overflow: 'hidden',
  },
  label: { textAlign: 'center' },
});
