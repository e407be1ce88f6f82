/*
 * Shows the person behind a code that was read and lets the user ask them to connect or turn back.
 * It keeps no state: the owner of the card does the asking in `onAsk` and tells of it through
 * `asking` and `error`. The link below, the page's back button and the hardware back all end in
 * the same `onDrop`.
 */
import { StyleSheet } from 'react-native';
import { useHardwareBack } from '@/ui/back';
import { EmphasisCard } from '@/ui/people/cards';
import { Face } from '@/ui/people/Face';
import { PButton } from '@/ui/people/PButton';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { BigName, CardBody, PKicker, Said } from '@/ui/people/texts';
import type { FoundCode } from './scanner';

type Props = FoundCode & { error: string | null; asking: boolean; onAsk: () => Promise<void>; onDrop: () => void };

/** Whose code was read, before the user asks them to connect. */
export function FoundCard({ owner: { name, tone, standing }, error, asking, onAsk, onDrop }: Props) {
  // Returning true marks the press as handled, so that it drops the card and doesn't leave the
  // screen too.
  useHardwareBack(() => {
    onDrop();
    return true;
  });
  // Someone who has already asked the user gets "Connect with" in place of "Ask", though both
  // labels lead to `onAsk`.
  const foot = (
    <>
      <PButton
        label={standing === 'asked_you' ? `Connect with ${name}` : `Ask ${name} to connect`}
        busy={asking}
        onPress={() => void onAsk()}
      />
      <PButton kind="link" label="Not now" disabled={asking} onPress={onDrop} />
    </>
  );
  return (
    <PeoplePage centre title="Scan a code" onBack={onDrop} foot={foot}>
      <EmphasisCard style={styles.card}>
        <PKicker text>Code found</PKicker>
        <Face size={80} name={name} tone={tone} ringed />
        <BigName centre size={28}>
          {name}
        </BigName>
        <CardBody width={250}>Once they accept you can message, call and see each other's status.</CardBody>
      </EmphasisCard>
      <Said error centre style={styles.error}>
        {error}
      </Said>
    </PeoplePage>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: pgap.under },
  error: { marginTop: pgap.cards },
});
