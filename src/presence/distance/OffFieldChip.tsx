/*
 * Draws a dashed pill with a person's small hexagon and their whole sentence, for those whom the
 * street field doesn't place. A press is passed to the caller, which opens the same peek as for
 * people on the field.
 */
import { StyleSheet } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { fromLeft } from '@/design/type/textStyle';
import { PillButton } from '@/ui/parts/PillButton';
import type { StreetPerson } from './streetPerson';

/** Somebody who has no place on the street field. */
export function OffFieldChip({ person, onPress }: { person: StreetPerson; onPress: () => void }) {
  // `sentence` is complete by itself, such as "Maya is paused until 22:05", so the name isn't put
  // in front again.
  const { userId, name, sentence } = person;
  const { hair, muted } = useDev2();
  return (
    <PillButton
      look={{
        box: [styles.chip, { borderColor: hair.dash }],
        text: [dev2Text('meta'), fromLeft],
        ink: muted,
        oneLine: true,
      }}
      label={sentence}
      icon={<Hex size={26} height={29} letter={name} uri={usePersonPhoto(userId)} letterSize={10} />}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  chip: { minHeight: 44, paddingLeft: space.g8, paddingRight: space.g14, borderWidth: 1, borderStyle: 'dashed' },
});
