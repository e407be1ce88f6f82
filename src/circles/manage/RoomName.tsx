/*
 * Lets a room be renamed. The field shows the room's name until something is typed, and Save
 * appears for a name that is neither blank nor the present one. Saving runs through the page's
 * `act`, and what was typed is let go once it is saved.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Room } from '@/rooms/room';
import { renameRoom } from '@/rooms/roomsData';
import { Field } from '@/ui/people/Field';
import { pgap } from '@/ui/people/pgap';
import { PPill } from '@/ui/people/PPill';
import { SectionTitle } from '@/ui/people/texts';
import { NAME_LENGTH } from './newCircle';
import type { Members } from './useMembers';

type Props = { room: Room; act: Members['act'] };

export function RoomName({ room: { id, name }, act }: Props) {
  // Null means untouched, and the field then follows the room's name. An emptied field is an edit
  // too, and shows the placeholder.
  const [edited, setEdited] = useState<string | null>(null);
  // Decides whether Save is offered: " Family " counts as "Family" and offers nothing. What is
  // sent is the text as typed.
  const trimmed = edited?.trim() ?? '';

  async function save(next: string): Promise<void> {
    const rename = async () => {
      const answer = await renameRoom(id, next);
      // A refusal comes back as an answer, so it is thrown to fail in the same way as a broken
      // request.
      if (!answer.ok) throw new Error(answer.message);
      return 'Saved.';
    };
    const isSaved = await act(rename, "The name didn't change. Names can be up to 40 characters.");
    // If "Home" was sent and the field says "Home 2" by the time it is saved, the newer text
    // stays.
    if (isSaved) setEdited((now) => (now === next ? null : now)); // or they have typed on
  }

  return (
    <View style={styles.section}>
      <SectionTitle title="Circle name" />
      <View style={styles.row}>
        <Field
          value={edited ?? name}
          onChangeText={setEdited}
          placeholder={name}
          accessibilityLabel={`Rename ${name}`}
          maxLength={NAME_LENGTH}
          style={styles.field}
        />
        {edited !== null && trimmed !== '' && trimmed !== name && (
          <View>
            <PPill kind="accent" size="lg" label="Save" onPress={() => save(edited)} />
          </View>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: pgap.section },
  row: { flexDirection: 'row', alignItems: 'center', gap: pgap.pair },
  field: { flex: 1, minWidth: 0 },
});
