/*
 * Puts a room's chat together from hooks and hands their results to the head, the body, the foot
 * and the sheets. The thread's messages become lines, and the lines, the connection and the unread
 * count together tell the scroll hook when it may start. The open sheet and the answered message
 * live in stores made here, which callbacks write to and the children follow, so setting them
 * doesn't by itself render the whole chat again. The order of the hooks matters: scrolling needs
 * the lines and the toast, and sending needs the scroll.
 */
import { router } from 'expo-router';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAuth } from '@/account/AuthContext';
import { reported } from '@/backend/client/report';
import { useCalls } from '@/calls/CallContext';
import { clearChatNotification } from '@/backend/push/clearChat';
import { sweepErasedMedia } from '@/backend/data/messages';
import type { Flare } from '@/backend/models/checkIns';
import type { Message } from '@/backend/models/message';
import { useAwake, useFocused } from '@/design/motion/useAwake';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { useReactions } from '@/expressions/reactions/useReactions';
import { endVoiceNotes } from '@/expressions/voice/useVoicePlayback';
import { useLight } from '@/presence/LightContext';
import { useLedger } from '@/rooms/ledger/useLedger';
import type { RoomPerson } from '@/rooms/room';
import { useStars } from '@/rooms/stars/useStars';
import { useThread } from '@/rooms/thread/useThread';
import { useTyping } from '@/rooms/typing/useTyping';
import { useUnreadStores } from '@/rooms/UnreadContext';
import { createStore, useStore } from '@/store';
import { useNews } from '@/ui/useNews';
import { useOpenAttachment } from '../attach/useOpenAttachment';
import { OfflineLine } from '../list/OfflineLine';
import { useToast } from '../overlays/useToast';
import { useUndoToast } from '../overlays/useUndoToast';
import { ThreadBody } from './screen/ThreadBody';
import { type Answered, ThreadFoot } from './screen/ThreadFoot';
import { type ThreadSheet, ThreadSheets } from './screen/ThreadSheets';
import { ThreadStage } from './screen/ThreadStage';
import { useThreadScroll } from './scroll/useThreadScroll';
import { useClearChatNotification, useOnScreenRoom } from './state/chatNotifications';
import { useChatLines } from './state/useChatLines';
import { useForeseenPeople } from './state/useForeseenPeople';
import { useKnownRoom } from './state/useKnownRoom';
import { useSending } from './state/useSending';
import { useSpokenAnswers, useSpokenArrivals, useSpokenReactions } from './state/useSpokenArrivals';
import { useUnreadAnswer } from './state/useUnreadAnswer';
import { CallNotice } from './screen/CallNotice';
import type { ChatContextValue } from './screen/ChatContext';
import { ChatHead } from './screen/ChatHead';
import { headerOf } from './screen/threadHeader';

/**
 * What `above` is called with on each render when it is a function; a plain node is placed as it
 * is.
 */
type Above = {
  messages: readonly Message[];
  people: readonly RoomPerson[];
  flares: readonly Flare[];
  /** They are as the backend has them, as far as it can be reached. */
  isRead: boolean;
};

type Props = {
  roomId: string;
  /** Part of another screen, which has a header of its own. */
  embedded?: boolean;
  /** What stays free under the composer and the sheets, in place of the safe area. */
  bottom?: number;
  /** Off while the screen around hides the chat. */
  active?: boolean;
  /** Stands over the composer. */
  above?: ReactNode | ((chat: Above) => ReactNode);
  /** A message to open the chat at. */
  focusMessage?: string;
};

/** The chat of a room. Another room starts with nothing of the last one. */
export const RoomThread = (props: Props) => <Chat key={props.roomId} {...props} />;

/**
 * The key on the room id mounts this anew for another room, so `roomId` stays the same for the
 * life of one instance and the stores and state below need no resetting.
 */
function Chat({ roomId, embedded = false, bottom, active = true, above, focusMessage }: Props) {
  const p = useDev2();
  const me = useAuth().session?.user.id ?? null;
  // This one governs typing, the room counted as on screen, the stage and the foot. `isSeen`
  // governs what the scroll hook takes as seen, the spoken news and the clearing of notifications.
  // Both are off while `active` is off, even when the screen itself is focused.
  const isInFront = useFocused() && active;
  const isSeen = useAwake() && active;
  const { room, shown, missing } = useKnownRoom(roomId);
  // Null until the room is known, so the ledger, stars, reactions and typing get no id before
  // that. The thread doesn't wait: it starts from the id in the props.
  const known = room ? roomId : null;
  const thread = useThread(roomId, room?.memberId);
  const { messages, people } = thread;
  const ledger = useLedger(known);
  const stars = useStars(known);
  const reactions = useReactions(
    known,
    messages.map(({ id }) => id),
    me,
  );
  const typing = useTyping({ roomId: known, me, enabled: isInFront, isDark: useLight().isDark });
  const unread = useUnreadStores();
  const counts = useStore(unread.counts);
  const isCounted = useUnreadAnswer();
  const { lines, hiddenList, checkIns, reloadPlans } = useChatLines(roomId, shown, thread, me);
  // Lines without a message and lines marked as hidden drop out, so opening an attachment doesn't
  // lead to one the user has hidden. While `lines` is null the list is empty.
  const shownMessages = (lines ?? []).flatMap((line) => ('message' in line && !line.isHidden ? [line.message] : []));
  const openerOf = useOpenAttachment(roomId, shownMessages, people);
  // Those who have gone don't count for the header. They stay in `people`, which is still passed
  // on whole for the messages they left behind.
  const foreseen = useForeseenPeople(
    shown,
    people.filter(({ hasGone }) => !hasGone),
  );
  const { person } = headerOf(shown, foreseen);
  const isBlocked = useStore(useCalls().blocked).has(person?.userId ?? '');
  // Both have to hold: a known room and no block. It takes the reply action away from the lines
  // and is passed to the sheets, so the two agree on whether one can write.
  const canWrite = room !== undefined && !isBlocked;
  const toast = useToast(styles.toast);
  const undoToast = useUndoToast(styles.toast);
  // The foot and the sheets follow these; the lines only set them.
  const [sheet] = useState((): ThreadSheet => createStore(null));
  // `run` goes up with each reply, so choosing the same message again still changes the store: `{
  // id: 'a', run: 1 }` is followed by `{ id: 'a', run: 2 }`.
  const [answered] = useState((): Answered => createStore({ id: null, run: 0 }));

  // Only an explicit false counts as offline. With any other value of `online` the chat goes on
  // waiting for `served`, so a connection that isn't settled yet doesn't pass old messages off as
  // current.
  const isRead = thread.served || thread.online === false;
  // Being ready takes a thread that isn't loading, built lines and a known room. Online it also
  // takes the backend's answer and the unread count, since a start without them could miss where
  // the unread messages begin. Offline those two are skipped, or the chat would wait for answers
  // that can't come.
  const scroll = useThreadScroll(
    focusMessage ?? null,
    {
      messages,
      me,
      myMemberId: room?.memberId ?? null,
      isReady:
        !thread.loading &&
        lines !== null &&
        room !== undefined &&
        (thread.online === false || (thread.served && isCounted)),
      unread: counts.get(roomId),
      hasOlder: thread.hasOlder,
      loadingOlder: thread.loadingOlder,
      isSeen,
    },
    {
      loadOlder: thread.loadOlder,
      // The scroll hook isn't told the room, so these callbacks bind its id.
      markRead: (messageId) => unread.markRead(roomId, messageId),
      clearNotifications: () => void clearChatNotification(roomId),
      say: toast.show,
      heardFrom: typing.heardFrom,
    },
  );
  // `send` here passes an event to the scroll, not a message to the room, hence the other name.
  // Sent messages and jumps to a quote go the same way.
  const { send: tellScroll } = scroll;
  const sending = useSending(thread, () => tellScroll({ type: 'sent' })); // the list goes to its end with it
  // The foot and the sheets share this, so what is picked in either goes through the same
  // `sending` and its notices show in one place.
  const picking = { roomId, onItems: sending.attach, onNotice: sending.setNotice };

  useSpokenArrivals({ messages, people, me, isReady: !thread.loading && thread.served, isSeen });
  useSpokenAnswers(checkIns.list, { people, isSeen });
  useSpokenReactions(reactions.newest, { people, isSeen });
  // Reduced to a yes or no, so the sentence below is the same for one failed message as for three.
  const hasFailed = thread.outbox.some(({ state }) => state === 'failed');
  useNews(hasFailed ? "A message wasn't sent. Tap it to try again." : null);
  useOnScreenRoom(roomId, isInFront);
  useClearChatNotification(roomId, isSeen);
  // Runs once per mount and nothing waits for it. `void` keeps the promise from being returned,
  // since React would take it for a cleanup; a failure goes to the reporter instead of being an
  // unhandled rejection.
  useEffect(() => void sweepErasedMedia().catch(reported('thread.sweepErased')), []);
  // Does nothing on mount: the inner function is the cleanup, which ends this room's voice notes
  // when the chat goes away.
  useEffect(() => () => endVoiceNotes(roomId), [roomId]);

  const reply = ({ id }: Message) => answered.set({ id, run: answered.get().run + 1 });
  const chat: ChatContextValue = {
    roomId,
    hasFaces: shown?.kind === 'friends' || shown?.kind === 'family',
    invert: embedded && p.theme === 'dark',
    onHold: (line, anchor) => sheet.set({ kind: 'menu', line, anchor }),
    onReply: canWrite ? reply : undefined,
    onQuote: (id) => tellScroll({ type: 'jump', id }),
    onReactions: (messageId) => sheet.set({ kind: 'reactions', messageId }),
    // What the answer resolves to is set as the notice, so the outcome shows where sending shows
    // its own.
    onAnswer: (...answer) => void checkIns.answer(...answer).then(sending.setNotice),
    onPlanChanged: reloadPlans,
    openerOf,
    infoOf: ({ memberId, name }) => ({
      label: `${name}: contact info`,
      open: () => router.navigate(`/chat-info/${roomId}?person=${memberId}`),
    }),
    onRetry: thread.retry,
    onDiscard: thread.discard,
  };

  return (
    <ThreadStage embedded={embedded} active={isInFront} isFull>
      {!embedded && (
        <ChatHead
          roomId={roomId}
          room={shown}
          isOver={missing !== null}
          people={foreseen}
          ledger={ledger.entries}
          isWaiting={people.length === 0 || (ledger.loading && ledger.entries.length === 0)}
        />
      )}
      <View style={{ backgroundColor: p.page }}>
        <OfflineLine online={thread.online} />
      </View>
      <CallNotice roomId={roomId} />
      <ThreadBody
        thread={thread}
        lines={lines}
        isMember={room !== undefined}
        scroll={scroll}
        chat={chat}
        marks={{
          starred: stars.ids,
          reactions: reactions.groups,
          photos: new Map(ledger.entries.map(({ userId, photoUri }) => [userId ?? '', photoUri ?? ''])),
        }}
      >
        {toast.toast}
        {undoToast.toast}
      </ThreadBody>
      <ThreadFoot
        roomId={roomId}
        room={room}
        missing={missing}
        isBlocked={isBlocked}
        me={me}
        people={people}
        person={person}
        embedded={embedded}
        bottom={bottom}
        active={isInFront}
        above={typeof above === 'function' ? above({ messages, people, flares: checkIns.list, isRead }) : above}
        lines={lines}
        typing={typing}
        sending={sending}
        picking={picking}
        answered={answered}
        sheet={sheet}
      />
      <ThreadSheets
        open={sheet}
        roomId={roomId}
        room={room}
        me={me}
        name={person?.name}
        bottom={bottom}
        lines={lines}
        thread={thread}
        stars={stars}
        reactions={reactions}
        picking={picking}
        say={toast.show}
        canWrite={canWrite}
        onWrite={sending.write}
        onReply={reply}
        onHide={(messageId) => {
          // The callback below keeps its own id, so running it later brings back this message and
          // not one that was hidden after it.
          hiddenList.hide(messageId);
          undoToast.show('Deleted for you', () => hiddenList.show(messageId));
        }}
      />
    </ThreadStage>
  );
}

const styles = StyleSheet.create({ toast: { bottom: space.g12 } });
