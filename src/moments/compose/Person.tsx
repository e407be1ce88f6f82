/*
 * Draws one person as a checkbox: a photo or letter in a hexagon with the name below. It keeps no
 * state, so whether it is checked comes from outside and a press is merely reported.
 */
import { StyleSheet, View } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import type { ToneKey } from '@/backend/models/tone';
import { Press } from '@/design/motion';
import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconCheck } from '@/ui/dev2/icons';

/**
 * The userId finds the photo here and is what the panel looks up to see who is included.
 */
export type CanvasPerson = { userId: string; name: string; tone: ToneKey };

type Props = { person: CanvasPerson; on: boolean; onPress: () => void };

/** Somebody who can see the moment, or not. */
export function Person({ person: { userId, name, tone }, on, onPress }: Props) {
  const { accent, onAccent, over, raised2 } = useDev2();
  const photo = usePersonPhoto(userId);
  // Being chosen shows in three ways at once: full strength instead of faded, an accent ring and a
  // tick. The name stays readable to a screen reader even where it is cut short.
  return (
    <Press
      accessibilityRole="checkbox"
      aria-checked={on}
      accessibilityLabel={name}
      onPress={onPress}
      style={[styles.person, !on && styles.off]}
    >
      <RingedHex
        size={40}
        height={45}
        tone={tone}
        letter={name}
        letterSize={15}
        uri={photo}
        ring={on ? accent.base : over(0.18)}
        ringWidth={2.5}
      />
      {on && (
        <View style={[styles.badge, { backgroundColor: accent.base, borderColor: raised2 }]}>
          <IconCheck size={8} color={onAccent} />
        </View>
      )}
      <DText s="micro" numberOfLines={1} style={styles.name}>
        {name}
      </DText>
    </Press>
  );
}

/**
 * The fixed width of 54 keeps people evenly spaced whatever their names. The badge reaches 2 above
 * the top edge, so a row that clips has to leave that much room.
 */
const styles = StyleSheet.create({
  person: { width: 54, alignItems: 'center', gap: space.g5 },
  off: { opacity: 0.45 },
  badge: {
    position: 'absolute',
    top: -2,
    right: 4,
    width: 16,
    height: 16,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: 8,
  },
  name: { maxWidth: '100%', textAlign: 'center' },
});
