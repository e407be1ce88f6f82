/*
 * Tells the user that their request has gone out, and offers to finish or to take it back. It
 * holds no state: the parent passes the room, the error and the progress of the withdrawal, and
 * reacts to the two callbacks. The foot with the buttons is handed to PeoplePage apart from the
 * words in the middle.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { Shield } from '@/ui/parts/Shield';
import { SentMark } from '@/ui/people/marks';
import { PButton } from '@/ui/people/PButton';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { BigName, PKicker, Said } from '@/ui/people/texts';
import type { JoinPeek } from '../joinRequests';

type Props = {
  peek: JoinPeek;
  error: string | null;
  /**
   * Makes the withdraw button alone look busy; "Done" stays usable, so onDone may be called while
   * a withdrawal is under way.
   */
  withdrawing: boolean;
  onDone: () => void;
  onWithdraw: () => void;
};

/** The user has asked to join, and waits. */
export function RequestSent({ peek: { kind, name }, error, withdrawing, onDone, onWithdraw }: Props) {
  const { body } = useDev2();
  // The error stands right under the buttons, since a failed withdrawal leaves the user on this
  // page with the request still open.
  const foot = (
    <>
      <PButton label="Done" onPress={onDone} />
      <PButton kind="linkWarning" label="Withdraw request" busy={withdrawing} onPress={onWithdraw} />
      <Said error centre>
        {error}
      </Said>
      <Shield />
    </>
  );
  return (
    <PeoplePage centre foot={foot}>
      <SentMark />
      <View style={styles.words}>
        <PKicker text>Request sent</PKicker>
        <BigName size={30} centre>
          {name}
        </BigName>
        <DText color={body} style={styles.line}>
          {kind === 'couple'
            ? `${name} has been told. You’ll be in when they accept.`
            : 'The circle’s admins have been told. You’ll be in when they accept.'}
        </DText>
      </View>
    </PeoplePage>
  );
}

const styles = StyleSheet.create({
  words: { marginTop: pgap.card, alignItems: 'center', gap: pgap.under },
  line: { textAlign: 'center' },
});
