import { StyleSheet } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Press } from '@/design/motion';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import type { StreetPerson } from './streetPerson';

/** Somebody who has no place on the street field. */
export function OffFieldChip({ person, onPress }: { person: StreetPerson; onPress: () => void }) {
  const { userId, name, sentence } = person;
  const { hair, muted } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={sentence}
      onPress={onPress}
      style={[styles.chip, { borderColor: hair.dash }]}
    >
      <Hex size={26} height={29} letter={name} uri={usePersonPhoto(userId)} letterSize={10} />
      <DText s="meta" color={muted} numberOfLines={1}>
        {sentence}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g8,
    minHeight: 44,
    paddingLeft: space.g8,
    paddingRight: space.g14,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.pill,
  },
});
