/*
 * Lays out one request that is still open: a faded PersonHex, the name, and a round button that
 * calls `onCancel`. The name is part of the button's spoken label, so that several such rows can
 * be told apart by ear.
 */
import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconClose } from '@/ui/dev2/icons';
import { PersonHex } from './PersonHex';
import { RoundIcon } from './RoundIcon';

type Props = { userId: string; name: string; tone: ToneKey; onCancel: () => void };

/** Somebody whom the user has asked to connect. */
export function WaitingRow({ userId, name, tone, onCancel }: Props) {
  return (
    <View style={styles.row}>
      <PersonHex size={36} userId={userId} name={name} tone={tone} opacity={0.55} />
      <DText s="row.strong" numberOfLines={1} style={styles.name}>
        {name}
      </DText>
      <RoundIcon label={`Cancel the request to ${name}`} icon={IconClose} onPress={onCancel} />
    </View>
  );
}

/**
 * The name takes the room that is left and may shrink to nothing, so a long one is cut to its
 * single line and the button stays in the row.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g16,
    paddingVertical: space.g10,
    paddingHorizontal: space.g16,
  },
  name: { flex: 1, minWidth: 0 },
});
