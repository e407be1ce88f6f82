/*
 * Draws the sender's hexagon with their photo, and wraps it in a button when a press leads
 * somewhere.
 */
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { Press } from '@/design/motion';
import { RingedHex } from '@/design/shapes/Hex';

type Props = {
  tone: ToneKey;
  /** The name, of which the initial shows. */
  letter: string;
  userId: string | null;
  onPress?: () => void;
  /** Says where a press leads. */
  label?: string;
};

/** Who sent a line. */
export function SenderHex({ tone, letter, userId, onPress, label }: Props) {
  const uri = usePersonPhoto(userId);
  // Hidden from screen readers: the button speaks through `label`, and without a button the face
  // stays silent.
  const face = (
    <View aria-hidden>
      <RingedHex size={32} height={36} letterSize={12} {...{ tone, letter, uri }} />
    </View>
  );
  if (!onPress) return face;
  return (
    <Press accessibilityRole="button" accessibilityLabel={label} hitSlop={6} onPress={onPress}>
      {face}
    </Press>
  );
}
