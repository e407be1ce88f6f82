/*
 * Builds the cards for requests that wait: one from somebody who wants to chat, and two for what
 * the user has asked for themselves. All of them fill a WaitingCard and differ in their words and
 * in what can be done below them. Answering and taking back are promises from the parent, and the
 * buttons stay busy or disabled while these run.
 */
import { StyleSheet } from 'react-native';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { useBusy } from '@/ui/useBusy';
import { myRequestLine } from '../joinLines';
import type { MyJoinRequest } from '../joinRequests';
import { Strong, WaitingCard, YesOrNo } from './WaitingCard';

type ChatRequestProps = { name: string; onAnswer: (accept: boolean) => Promise<void> };

export function ChatRequestCard({ name, onAnswer }: ChatRequestProps) {
  return (
    <WaitingCard
      kicker="Chat request"
      words={`${name} wants to chat with you.`}
      note="Say yes to start a one-to-one chat."
    >
      <YesOrNo no="Not now" onAnswer={onAnswer} />
    </WaitingCard>
  );
}

type MyRequestProps = { request: MyJoinRequest; onWithdraw: () => Promise<void> };

export function MyRequestCard({ request, onWithdraw }: MyRequestProps) {
  const { kind, name, state } = request;
  // One card serves open and settled requests. A pending one gets the sentence below, a note and
  // "Withdraw request"; a declined one, say, gets its words from myRequestLine, no note and
  // "Delete". Both buttons call the same onWithdraw.
  const isPending = state === 'pending';
  // Built as elements and not as a string, so that the name can be set in Strong within the
  // sentence.
  const pendingWords =
    kind === 'couple' ? (
      <>
        You asked <Strong>{name}</Strong> to be your partner.
      </>
    ) : (
      <>
        You asked to join <Strong>{name}</Strong>.
      </>
    );
  return (
    <WaitingCard
      kicker="Your request"
      words={isPending ? pendingWords : myRequestLine(request)}
      note={isPending ? "You'll be in when they accept." : undefined}
    >
      <TakeBack label={isPending ? 'Withdraw request' : 'Delete'} onPress={onWithdraw} />
    </WaitingCard>
  );
}

type MyChatRequestProps = { name: string; onWithdraw: () => Promise<void> };

export function MyChatRequestCard({ name, onWithdraw }: MyChatRequestProps) {
  return (
    <WaitingCard
      kicker="Your request"
      words={
        <>
          You asked <Strong>{name}</Strong> to chat.
        </>
      }
      note={`You'll be able to chat once ${name} says yes.`}
    >
      <TakeBack label="Withdraw request" onPress={onWithdraw} />
    </WaitingCard>
  );
}

function TakeBack({ label, onPress }: { label: string; onPress: () => Promise<void> }) {
  // Each button has its own busy state, so taking back one request leaves the other cards usable.
  const { busy, press } = useBusy(onPress);
  return <PButton small kind="danger" label={label} busy={busy} onPress={press} style={styles.button} />;
}

const styles = StyleSheet.create({ button: { marginTop: pgap.under } });
