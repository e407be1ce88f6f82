/*
 * Shows the person whose code came with the link, with one button that sends the request. Until
 * that person is known, a shimmer, an empty name and a disabled "Checking…" button hold their
 * places, so the card stands from the start and fills in later.
 */
import { StyleSheet, View } from 'react-native';
import { Shimmer } from '@/design/motion';
import { DText } from '@/design/type/DText';
import { EmphasisCard } from '@/ui/people/cards';
import { Face } from '@/ui/people/Face';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { PKicker, Said } from '@/ui/people/texts';
import type { Connecting } from './useConnecting';

/**
 * Shared by the face, the shimmer and the least height of the row, so the row doesn't jump when
 * the face takes over. Half of it, 20, rounds the shimmer to a circle.
 */
const FACE = 40;

type Props = { connecting: Pick<Connecting, 'linked' | 'ask' | 'sending'> };

/** Whose link has led here, to be asked with one press. */
export function LinkedPerson({ connecting: { linked, ask, sending } }: Props) {
  // `linked` is an owner, null or the word 'unread'. The word is truthy, which is why
  // `ConnectionsPage` shows this card while the owner is still being read; here it counts as no
  // owner.
  const owner = linked === 'unread' ? null : linked;
  return (
    <EmphasisCard style={styles.card}>
      <PKicker text>Code found</PKicker>
      <View style={styles.person}>
        {owner ? (
          <Face size={FACE} name={owner.name} tone={owner.tone} ringed />
        ) : (
          <Shimmer width={FACE} height={FACE} radius={FACE / 2} />
        )}
        <DText s="row.title" numberOfLines={1} style={styles.name}>
          {owner?.name}
        </DText>
      </View>
      <Said>Once they accept you can message, call and see each other's status.</Said>
      <PButton
        small
        label={owner ? `Ask ${owner.name} to connect` : 'Checking…'}
        busy={sending}
        disabled={!owner}
        onPress={ask}
      />
    </EmphasisCard>
  );
}

const styles = StyleSheet.create({
  card: { gap: pgap.row },
  person: { minHeight: FACE, flexDirection: 'row', alignItems: 'center', gap: pgap.row },
  name: { flexShrink: 1 },
});
