/*
 * Shows an invitation and lets the viewer accept, decline or withdraw it, as far as
 * `inviteCardView` offers these. A press goes through `act`, which lets one action run at a time,
 * calls the server and then stores the new state, so the card settles before its message has
 * changed. `useInviteState` weighs that state against what the message says; the view is made from
 * the result. Joining also refreshes the rooms and leads on to the new one.
 */
import { type Href, router, useNavigation } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import {
  type InviteAction,
  type InviteCard as Invite,
  inviteCardView,
  inviteDestination,
  inviteOutcomeLine,
  type InviteState,
  stateAfter,
} from '@/backend/models/inviteCard';
import { useOneAtATime } from '@/circles/useOneAtATime';
import { answerInvitation, onInviteCard, withdrawInvitation } from '@/couples/invitations';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useRoomStores } from '@/rooms/RoomsContext';
import { AsyncButton, type ButtonProps } from '@/ui/classic/Button';
import { Said } from '@/ui/classic/Said';
import { Card } from '@/ui/classic/surfaces';
import { Kicker } from '@/ui/classic/titles';
import { useNews } from '@/ui/useNews';
import type { LineNames } from '../thread/threadRow';

type Props = { messageId: string; card: Invite; me: string | null; names: LineNames };

/** An invitation to a room, to be answered or taken back in the chat of the two. */
export function InviteCard({ messageId, card, me, names }: Props) {
  const { c } = useTheme();
  const { state, setState } = useInviteState(messageId, card.state);
  const { act, running, error } = useInviteActions(card, setState);
  // The state in `card` is the message's and may be behind, so the newer one is laid over it.
  const view = inviteCardView({ ...card, state }, me, (userId) => names[userId] || 'Someone');
  // Stands before the early return since hooks must run in each drawing. An invitation without a
  // status passes null.
  useNews(view?.status ? `${view.line}. ${view.status}` : null);
  if (!view) return null;
  return (
    <Card>
      <View
        accessible
        role="group"
        accessibilityLabel={view.line + (view.status ? `. ${view.status}.` : '')}
        style={styles.words}
      >
        <Kicker accent>{view.kicker}</Kicker>
        <Text>{view.line}</Text>
        {view.status && (
          <Text variant="body.sm" color={c['text.body']}>
            {view.status}
          </Text>
        )}
      </View>
      {view.actions.length > 0 && (
        <View style={styles.buttons}>
          {view.actions.map((action) => (
            <AsyncButton
              key={action}
              {...buttons[action]}
              workingLabel="One moment…"
              disabled={running !== null && running !== action}
              onPress={() => act(action)}
              style={styles.button}
            />
          ))}
        </View>
      )}
      <Said error>{error}</Said>
    </Card>
  );
}

/**
 * Being a full Record, it fails to compile when an action is added without its button.
 */
const buttons: Record<InviteAction, Pick<ButtonProps, 'label' | 'kind' | 'tone'>> = {
  withdraw: { label: 'Withdraw', kind: 'secondary', tone: 'danger' },
  accept: { label: 'Accept' },
  decline: { label: 'Decline', kind: 'secondary' },
};

/** What has become of the invitation: as its message says, or as was heard or done since. */
function useInviteState(messageId: string, told: InviteState) {
  // News is kept with the message state it was heard under. Say the message tells 'open' and the
  // user withdraws: news is open/withdrawn, and 'withdrawn' shows. Once the message itself tells
  // something else, `told` no longer matches and the message's word counts again, with no effect
  // needed to reset anything.
  const [news, setNews] = useState({ told, state: told });
  const setState = (state: InviteState) => setNews({ told, state });
  useEffect(() => {
    // Listens just while the message says 'open'; any other state counts as settled. The returned
    // function ends the listening when the message or its state changes, or the card goes.
    if (told === 'open') return onInviteCard(messageId, (state) => setNews({ told, state }));
  }, [messageId, told]);
  return { state: news.told === told ? news.state : told, setState };
}

/** Answers or withdraws the invitation; `act` tells whether that was done. */
function useInviteActions(card: Invite, setState: (state: InviteState) => void) {
  const { refresh } = useRoomStores();
  const screen = useNavigation();
  const { running, run } = useOneAtATime<InviteAction>();
  const [error, setError] = useFailure();

  async function withdraw(): Promise<boolean> {
    // Throws on failure, so the state below is set just after a withdrawal that went through;
    // `act` catches the rest.
    await withdrawInvitation(card.invitationId);
    setState('withdrawn');
    return true;
  }

  async function answer(accept: boolean): Promise<boolean> {
    const { outcome, constellationId } = await answerInvitation(card.invitationId, accept);
    // A refusal is a normal reply and not an exception, so its reason is set here. An outcome
    // without a line clears the error.
    setError(inviteOutcomeLine(outcome, card.kind) ?? null);
    // These two outcomes leave the invitation open: the card keeps its buttons and can be answered
    // again later. Any other outcome settles it, 'expired' for one.
    if (outcome !== 'full' && outcome !== 'already_in_a_couple') setState(stateAfter(outcome));
    if (outcome === 'joined') {
      await refresh();
      // The refresh takes time, and the user may have gone to another screen meanwhile; they are
      // not pulled away from it.
      if (screen.isFocused()) router.navigate(inviteDestination(card, constellationId) as Href);
    }
    // With 'full' or 'expired' the call went through, but the wish was not met, so the button
    // hears false.
    return outcome === 'joined' || outcome === 'declined';
  }

  async function act(action: InviteAction): Promise<boolean> {
    // Stays false when the action throws, or when `run` does not take it up because another is
    // under way.
    let isDone = false;
    await run(action, async () => {
      // Inside `run`, so a press that is not taken up leaves the standing error alone.
      setError(null);
      try {
        isDone = await (action === 'withdraw' ? withdraw() : answer(action === 'accept'));
      } catch (failure) {
        report(failure, 'inviteCard.act');
        setError(humanError(failure, "That didn't go through. Nothing changed. Try again."));
      }
    });
    return isDone;
  }

  return { act, running, error };
}

const styles = StyleSheet.create({
  words: { gap: space[3] },
  buttons: { flexDirection: 'row', gap: space[4] },
  button: { flex: 1 },
});
