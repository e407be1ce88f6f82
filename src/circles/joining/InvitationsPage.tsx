/*
 * Gathers on one page the requests, invitations and chats that the user can answer, and those they
 * have sent and can withdraw. A waiting store, made once per page, holds the invitations, sent
 * requests and messages, while chats come from the rooms context and the count of join requests
 * from the cards that load them. Answers go through the store, and an answer that yields a room id
 * leads on to that room.
 */
import { useFocusEffect } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { onBackOnline } from '@/backend/client/online';
import { answerInvitation, type Invitation, myInvitations } from '@/couples/invitations';
import { MotionList, MotionRow } from '@/design/motion';
import { onFrontChange } from '@/platform/background/foreground';
import { useRooms, useRoomStores } from '@/rooms/RoomsContext';
import { FLOWS } from '@/ui/flows/flows';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { useStore } from '@/store';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { LoadingRows } from '@/ui/people/rows';
import { Said } from '@/ui/people/texts';
import type { Connection } from '@/rooms/people/connection';
import { respond, withdrawConnection } from '@/rooms/people/connections';
import { myJoinRequests, withdrawJoinRequest } from '../joinRequests';
import { InvitationCard } from './InvitationCard';
import { JoinRequestCards } from './JoinRequestCards';
import { ChatRequestCard, MyChatRequestCard, MyRequestCard } from './RequestCards';
import { useFinishAnswer } from './useFinishAnswer';
import { createWaiting } from './waiting';

/** Everything that waits for the user's answer, and what the user waits for. */
export function InvitationsPage() {
  const rooms = useRoomStores();
  const { connections, loaded } = useRooms();
  const finish = useFinishFlow();
  const finishAnswer = useFinishAnswer();
  // The initialiser runs on the first render only, so the store and its state survive later
  // renders. For connections it gets a getter rather than a list, so it can read the current ones
  // whenever it needs them.
  const [waiting] = useState(() =>
    createWaiting({
      myInvitations,
      myJoinRequests,
      answerInvitation,
      withdrawJoinRequest,
      respond,
      withdrawConnection,
      refresh: rooms.refresh,
      connections: rooms.connections.get,
      onRooms: rooms.allRooms.subscribe,
      onFrontChange,
      onBackOnline,
    }),
  );
  // Starts the store each time the page gains focus; what start returns serves as the clean-up
  // when focus is lost.
  useFocusEffect(waiting.start);
  const { invitations, requests, note, error, readError } = useStore(waiting.state);
  // Null until JoinRequestCards has reported its count, which keeps 'not known yet' apart from
  // zero.
  const [toMe, setToMe] = useState<number | null>(null);

  const chats = connections.filter(({ status }) => status === 'pending');
  // Each source must be loaded and empty. A list that is still missing has the length undefined,
  // which is not 0: with toMe 0, invitations [] and requests null, the page does not yet claim to
  // be empty.
  const isEmpty = loaded && toMe === 0 && [invitations, requests, chats].every((list) => list?.length === 0);
  // A failed action is told before a failed read, as there is one line for both.
  const errorLine = error ?? readError;

  async function answer(invitation: Invitation, accept: boolean) {
    const roomId = await waiting.answer(invitation, accept);
    // Without a room id the user stays here, and the store's note or error is what they see.
    if (roomId) finishAnswer(invitation.kind, roomId);
  }
  async function answerChat(chat: Connection, accept: boolean) {
    const roomId = await waiting.answerChat(chat, accept);
    // An accepted chat opens its thread and ends the flow for adding a person, unlike invitations,
    // which finish through finishAnswer.
    if (roomId) finish(`/thread/${roomId}`, FLOWS.addPerson);
  }

  // JoinRequestCards is rendered without a condition because its onCount is the only source of
  // toMe. Hiding it while the page is empty would leave the count null, and the line for an empty
  // page would never show.
  return (
    <PeoplePage title="Invitations">
      <View style={styles.column}>
        <JoinRequestCards
          onCount={setToMe}
          onJoined={({ kind, constellationId }) => finishAnswer(kind, constellationId)}
        />
        {!invitations && !errorLine && <LoadingRows />}
        <MotionList>
          {invitations?.map((invitation) => (
            <MotionRow key={invitation.id}>
              <InvitationCard invitation={invitation} onAnswer={answer} />
            </MotionRow>
          ))}
          {chats
            .filter(({ incoming }) => incoming)
            .map((chat) => (
              <MotionRow key={chat.id}>
                <ChatRequestCard name={chat.name} onAnswer={(accept) => answerChat(chat, accept)} />
              </MotionRow>
            ))}
          {requests?.map((request) => (
            <MotionRow key={request.id}>
              <MyRequestCard request={request} onWithdraw={() => waiting.withdrawRequest(request)} />
            </MotionRow>
          ))}
          {chats
            .filter(({ incoming }) => !incoming)
            .map((chat) => (
              <MotionRow key={chat.id}>
                <MyChatRequestCard name={chat.name} onWithdraw={() => waiting.withdrawChat(chat)} />
              </MotionRow>
            ))}
        </MotionList>
        {isEmpty && <Said>Nothing waiting for your answer.</Said>}
        <Said>{note}</Said>
        <Said error>{errorLine}</Said>
      </View>
    </PeoplePage>
  );
}

const styles = StyleSheet.create({ column: { gap: pgap.cards } });
