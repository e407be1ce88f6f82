/*
 * Draws the face and name of a member with one line beneath. While a feeling is live, that line
 * names it in its own colour and adds the time since when, if capturedAt is known; otherwise
 * presenceLine gives the words. A pause overrides the feeling and also takes the tone and the ring
 * from the face.
 */
import { StyleSheet, View } from 'react-native';
import { clockOf } from '@/backend/models/time';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { feelingColour } from '@/design/tokens/dev2People';
import { DText } from '@/design/type/DText';
import { liveGlow } from '@/rooms/ledger/presence';
import { glowLabel } from '@/presence/presenceWords';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { Face } from '@/ui/people/Face';
import { pgap } from '@/ui/people/pgap';
import { BigName } from '@/ui/people/texts';
import { isDark, presenceLine } from './personFacts';

type Props = { entry: LedgerEntry; now: number };

/** Who it is, and how they feel. */
export function PersonHead({ entry, now }: Props) {
  const { theme, muted } = useDev2();
  const { displayName: name, tone, userId, capturedAt } = entry;
  const isPaused = isDark(entry, now);
  // Checked for a pause first, so a feeling that hasn't run out yet stays hidden; null is what
  // sends the line below to presenceLine.
  const glow = isPaused ? null : liveGlow(entry, now);
  return (
    <View style={styles.head}>
      <Face size={52} name={name} tone={isPaused ? 'neutral' : tone} userId={userId} ringed={!isPaused} />
      <View style={styles.words}>
        <BigName>{name}</BigName>
        <DText s="meta" color={muted}>
          {glow === null ? (
            presenceLine(entry, now)
          ) : (
            <>
              {'Feeling '}
              <DText s="meta" color={feelingColour(glow, theme).fg}>
                {glowLabel(glow)}
              </DText>
              {capturedAt !== null && ` · since ${clockOf(capturedAt)}`}
            </>
          )}
        </DText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: pgap.qr },
  words: { flex: 1, minWidth: 0, gap: pgap.hair },
});
