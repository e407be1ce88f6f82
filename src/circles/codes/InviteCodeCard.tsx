/*
 * Draws one of four states of an invite code: the code with its countdown, a shimmer while the
 * first read is under way, an error, or a plain line that there is none. The code is tested first,
 * so one that is already known stays on the card when a later read fails and sets `error` beside
 * it. The buttons to share and copy appear only together with a code.
 */
import { StyleSheet, View } from 'react-native';
import { Shimmer } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { EmphasisCard, Pair } from '@/ui/people/cards';
import { GCopy, GShare } from '@/ui/people/glyphs';
import { CountdownPill } from '@/ui/people/marks';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { PKicker } from '@/ui/people/texts';
import { BigCode } from './BigCode';
import type { InviteCode } from './inviteCode';
import { useCodeActions } from './useCodeActions';
import { TimeLeft } from './worksFor';

/**
 * Takes the whole state of the invite as it is, so callers can spread it. The name goes only into
 * the message that is shared.
 */
type Props = InviteCode & { circleName: string };

/** A circle's code, to be read out, shared or copied. */
export function InviteCodeCard({ code, until, loading, error, circleName }: Props) {
  const { warning, muted, onAccent, text } = useDev2();
  // Runs on every render, as hooks must, and so also while `code` is null. Both actions do nothing
  // then, and no button calls them.
  const { share, copy, copied } = useCodeActions(code, circleName);
  return (
    <EmphasisCard>
      <View style={styles.column}>
        <PKicker text>Invite code</PKicker>
        {code !== null ? (
          <View style={styles.code}>
            <BigCode code={code} />
            <CountdownPill>
              <TimeLeft until={until} />
            </CountdownPill>
          </View>
        ) : loading ? (
          <View accessible accessibilityRole="progressbar" accessibilityLabel="Invite code loading">
            <View aria-hidden>
              <Shimmer width={180} height={46} radius={12} />
            </View>
          </View>
        ) : (
          <DText s="last" color={error ? warning : muted} style={styles.line}>
            {error ?? 'There’s no code here yet.'}
          </DText>
        )}
      </View>
      {code !== null && (
        <Pair style={styles.buttons}>
          <PButton small label="Share" icon={<GShare color={onAccent} />} onPress={() => void share()} />
          <PButton
            small
            kind="sunken"
            label={copied ? 'Copied' : 'Copy'}
            icon={<GCopy color={text} />}
            onPress={() => void copy()}
          />
        </Pair>
      )}
    </EmphasisCard>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', gap: pgap.under },
  code: { alignSelf: 'stretch' },
  line: { textAlign: 'center' },
  buttons: { marginTop: pgap.card },
});
