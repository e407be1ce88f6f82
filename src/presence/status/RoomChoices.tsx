import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import type { Room } from '@/rooms/room';
import { chipGround } from '@/ui/dev2/Chip';

type Props = { rooms: readonly Room[]; value: string; onChange: (roomId: string) => void };

export function RoomChoices({ rooms, value, onChange }: Props) {
  const palette = useDev2();
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel="Circle" style={styles.rooms}>
      {rooms.map(({ id, name }) => {
        const isChosen = id === value;
        return (
          <Press
            key={id}
            accessibilityRole="radio"
            accessibilityLabel={name}
            aria-checked={isChosen}
            popOn={isChosen}
            onPress={() => onChange(id)}
            style={[styles.room, chipGround(palette, isChosen)]}
          >
            <DText
              s="body.sm"
              weight={isChosen ? '600' : '400'}
              color={isChosen ? palette.accent.text : palette.text}
              numberOfLines={1}
            >
              {name}
            </DText>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  rooms: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g6, marginBottom: space.g10 },
  room: { maxWidth: '100%', paddingVertical: 9, paddingHorizontal: space.g14 },
});
