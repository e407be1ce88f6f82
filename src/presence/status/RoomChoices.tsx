/*
 * Offers rooms as a wrapping set of radio pills, of which one is chosen by its id. The choice is
 * the caller's: a press hands over an id, and the pills change once that id comes back as the
 * value.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import type { Room } from '@/rooms/room';
import { chipLook } from '@/ui/dev2/Chip';
import { PillButton } from '@/ui/parts/PillButton';

type Props = { rooms: readonly Room[]; value: string; onChange: (roomId: string) => void };

export function RoomChoices({ rooms, value, onChange }: Props) {
  const palette = useDev2();
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel="Circle" style={styles.rooms}>
      {rooms.map(({ id, name }) => {
        // If no room has this id, no pill is marked.
        const isChosen = id === value;
        const look = chipLook(palette, isChosen);
        // Only the chosen pill keeps the ink of the chip's look; the others take the ordinary text
        // colour.
        return (
          <PillButton
            key={id}
            accessibilityRole="radio"
            aria-checked={isChosen}
            look={{ ...look, ink: isChosen ? look.ink : palette.text }}
            label={name}
            popOn={isChosen}
            onPress={() => onChange(id)}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  rooms: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g6, marginBottom: space.g10 },
});
