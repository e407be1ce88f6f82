import type { StyleProp, ViewStyle } from 'react-native';
import { StyleSheet, View } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import type { ToneKey } from '@/backend/models/tone';
import { Hex, RingedHex } from '@/design/shapes/Hex';
import { type FaceSize, faceSizes } from './faceSizes';

type FaceProps = {
  size: FaceSize;
  name: string;
  tone?: ToneKey;
  /** Whose photo shows in place of the initial. */
  userId?: string | null;
  ringed?: boolean;
  /** The ring's colour. Without one it is the person's own. */
  ring?: string;
  /** The viewer's own face. */
  you?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** A person's face. What stands around it says whose it is. */
export function Face({ size, name, tone, userId, ringed = false, ring, you = false, style }: FaceProps) {
  const uri = usePersonPhoto(userId);
  const { height, ringWidth, letterSize } = faceSizes[size];
  const face = { size, height, letterSize, letter: name.trim() || '?', uri, tone: you ? 'you' : tone, style } as const;
  return ringed || ring ? <RingedHex {...face} ring={ring} ringWidth={ringWidth} /> : <Hex {...face} />;
}

type Person = { id: string; name: string; tone?: ToneKey; userId?: string | null };

type FaceStackProps = {
  people: readonly Person[];
  size: FaceSize;
  /** How much of a face the next one covers. */
  overlap: number;
  ring?: string;
  /** How many show. */
  max?: number;
};

/** The first of several people, one over the other. */
export function FaceStack({ people, size, overlap, ring, max = 3 }: FaceStackProps) {
  const shown = people.slice(0, max);
  if (shown.length === 0) return null;
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={shown.map(({ name }) => name).join(', ')}
      style={styles.stack}
    >
      {shown.map(({ id, name, tone, userId }, i) => (
        <Face
          key={id}
          size={size}
          name={name}
          tone={tone}
          userId={userId}
          ring={ring}
          style={i > 0 && { marginLeft: -overlap }}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ stack: { flexDirection: 'row' } });
