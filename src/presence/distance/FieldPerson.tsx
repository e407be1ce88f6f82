/*
 * Draws a person on the street field and tells beforehand how much room the drawing takes.
 * `fieldBoxOf` runs first, its boxes go to `placeStreet`, and `FieldPerson` is then drawn at the
 * spot found. Both have to agree on which texts show: one added to the drawing needs its height in
 * the box too.
 */
import { StyleSheet, View } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Press } from '@/design/motion';
import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { FeelingChip } from '@/ui/dev2/FeelingChip';
import type { StreetPerson } from './streetPerson';
import type { StreetBox } from './streetPlaces';

/**
 * Shared by the box and the `line` style, so that long names are cut inside the width that was
 * counted for them.
 */
const WIDTH = 96;
const HEX_HEIGHT = 38;

/** The room that somebody takes on the field, as far as their words and the phone's font size decide it. */
export function fieldBoxOf({ id, km, bearing, feeling, when }: StreetPerson, fontScale: number): StreetBox {
  // Name and line always count, the feeling and the time just when they show. With both the words
  // are 66 high, so the box is 38 + 66 = 104 at font scale 1 and 38 + 99 = 137 at 1.5; the hexagon
  // doesn't grow with the font.
  const words = 17 + (feeling ? 21 : 0) + 14 + (when ? 14 : 0);
  return { id, km, bearing, w: WIDTH, hexH: HEX_HEIGHT, h: HEX_HEIGHT + words * fontScale };
}

/** Somebody on the street field. */
export function FieldPerson({ person, onPress }: { person: StreetPerson; onPress: () => void }) {
  const { userId, name, tone, feeling, line, when, stale, place } = person;
  const { muted, faint } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={[name, feeling?.label, line, when].filter(Boolean).join(', ')}
      accessibilityHint={place ? 'Shows their area on a map' : 'Shows their status'}
      onPress={onPress}
      style={[styles.person, stale && styles.stale]}
    >
      <RingedHex size={34} height={HEX_HEIGHT} tone={tone} letter={name} uri={usePersonPhoto(userId)} letterSize={13} />
      <DText s="micro" weight="500" numberOfLines={1} style={styles.line}>
        {name}
      </DText>
      {feeling && (
        <View style={styles.line}>
          <FeelingChip {...feeling} />
        </View>
      )}
      <DText s="micro" color={muted} numberOfLines={1} style={styles.line}>
        {line}
      </DText>
      {when && (
        <DText s="micro" tabular color={faint} numberOfLines={1}>
          {when}
        </DText>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  person: { alignItems: 'center', gap: 3 },
  stale: { opacity: 0.65 },
  line: { maxWidth: WIDTH, textAlign: 'center' },
});
