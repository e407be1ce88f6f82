import { router } from 'expo-router';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuth } from '@/account/AuthContext';
import { reported } from '@/backend/client/report';
import { clearChatNotification } from '@/backend/push/clearChat';
import { sweepErasedMedia } from '@/backend/data/messages';
import type { Flare } from '@/backend/models/checkIns';
import type { Message } from '@/backend/models/message';
import { useAwake, useFocused } from '@/design/motion/useAwake';
import { useKeyboardShown } from '@/design/scroll/KeyboardLift';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { ExpressionPanel } from '@/expressions/pictures/ExpressionPanel';
import { useExpressionPanel } from '@/expressions/pictures/useExpressionPanel';
import { useReactions } from '@/expressions/reactions/useReactions';
import { startRecording } from '@/expressions/voice/recorder';
import { endVoiceNotes } from '@/expressions/voice/useVoicePlayback';
import { TurnStrip } from '@/games/sessions/TurnStrip';
import { useLight } from '@/presence/LightContext';
import { useLedger } from '@/rooms/ledger/useLedger';
import type { RoomPerson } from '@/rooms/room';
import { isGroup } from '@/rooms/roomKinds';
import { useStars } from '@/rooms/stars/useStars';
import { useThread } from '@/rooms/thread/useThread';
import { typingLine } from '@/rooms/typing/typers';
import { useTyping } from '@/rooms/typing/useTyping';
import { useUnreadStores } from '@/rooms/UnreadContext';
import { useStore } from '@/store';
import { useChainedBack } from '@/ui/back';
import { QuickChips } from '@/ui/dev2/QuickChips';
import { AttachSheet } from '../attach/AttachSheet';
import { pickAndHand } from '@/rooms/picking/pickAndHand';
import { takeWithCamera } from '@/rooms/picking/pickers';
import { useOpenAttachment } from '../attach/useOpenAttachment';
import { ThreadComposer } from '../compose/ThreadComposer';
import { OfflineLine } from '../list/OfflineLine';
import { JumpToLatest } from '../base/JumpToLatest';
import { useToast } from '../overlays/useToast';
import { useUndoToast } from '../overlays/useUndoToast';
import { QUICK_REPLIES } from './quickReplyWords';
import { quoteOf } from './lines/messageRow';
import { deletedForQuote, type MessageLine } from './lines/threadLines';
import { ThreadStage } from './screen/ThreadStage';
import { useThreadScroll } from './scroll/useThreadScroll';
import { useClearChatNotification, useOnScreenRoom } from './state/chatNotifications';
import { useChatLines } from './state/useChatLines';
import { useForeseenPeople } from './state/useForeseenPeople';
import { useKnownRoom } from './state/useKnownRoom';
import { useSending } from './state/useSending';
import { useSpokenArrivals } from './state/useSpokenArrivals';
import { CallNotice } from './screen/CallNotice';
import type { ChatContextValue } from './screen/ChatContext';
import { ChatHead } from './screen/ChatHead';
import { Ended } from './screen/Ended';
import { ListStatus } from './screen/ListStatus';
import { messageActions } from './screen/messageActions';
import { MessageSheets, type OpenSheet } from './screen/MessageSheets';
import { ReplyBar } from './screen/ReplyBar';
import { headerOf, placeholderFor } from './screen/threadHeader';
import { ThreadList } from './screen/ThreadList';

type Above = { messages: readonly Message[]; people: readonly RoomPerson[]; flares: readonly Flare[] };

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

function Chat({ roomId, embedded = false, bottom, active = true, above, focusMessage }: Props) {
  const p = useDev2();
  const me = useAuth().session?.user.id ?? null;
  const isInFront = useFocused() && active;
  const isSeen = useAwake() && active;
  const { room, shown, missing } = useKnownRoom(roomId);
  const known = room ? roomId : null;
  const thread = useThread(roomId, room?.memberId);
  const { messages, people, outbox } = thread;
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
  const { lines, hiddenList, checkIns, reloadPlans } = useChatLines(roomId, shown, thread, me);
  const panel = useExpressionPanel(isInFront);
  const insets = useSafeAreaInsets();
  const free = bottom ?? insets.bottom + space.g10; // under the message field
  const isTyping = useKeyboardShown();
  const shownMessages = (lines ?? []).flatMap((line) => ('message' in line && !line.isHidden ? [line.message] : []));
  const openerOf = useOpenAttachment(roomId, shownMessages, people);
  const toast = useToast(styles.toast);
  const undoToast = useUndoToast(styles.toast);
  const [sheet, setSheet] = useState<OpenSheet | null>(null);
  const [isAttaching, setAttaching] = useState(false);
  const [answered, setAnswered] = useState<string | null>(null);
  const [focusKey, setFocusKey] = useState(0);

  // Both follow their message: it may be deleted while they are open.
  const lineOf = (id: string | null) =>
    lines?.find((line): line is MessageLine => 'message' in line && line.message.id === id);
  const quote = quoteOfLine(lineOf(answered), people);
  const shownSheet = sheet?.kind === 'menu' ? { ...sheet, line: lineOf(sheet.line.message.id) ?? sheet.line } : sheet;

  const scroll = useThreadScroll(
    focusMessage ?? null,
    {
      messages,
      me,
      myMemberId: room?.memberId ?? null,
      isReady: !thread.loading && lines !== null && room !== undefined && (thread.served || thread.online === false),
      unread: counts.get(roomId),
      hasOlder: thread.hasOlder,
      loadingOlder: thread.loadingOlder,
      isSeen,
    },
    {
      loadOlder: thread.loadOlder,
      markRead: (messageId) => unread.markRead(roomId, messageId),
      clearNotifications: () => void clearChatNotification(roomId),
      say: toast.show,
      heardFrom: typing.heardFrom,
    },
  );
  const { send: tellScroll } = scroll;
  const [hasOpened, setOpened] = useState(false); // until its list stands in place, what was there before it stays
  if (scroll.isPlaced && !hasOpened) setOpened(true);
  const sending = useSending(thread, () => tellScroll({ type: 'sent' })); // the list goes to its end with it

  useSpokenArrivals({ messages, people, me, isReady: !thread.loading && thread.served, isSeen });
  useOnScreenRoom(roomId, isInFront);
  useClearChatNotification(roomId, isSeen);
  useEffect(() => void sweepErasedMedia().catch(reported('thread.sweepErased')), []);
  useEffect(() => () => endVoiceNotes(roomId), [roomId]);
  useChainedBack(() => {
    if (sheet) setSheet(null);
    else if (isAttaching) setAttaching(false);
    else if (quote && !panel.open) setAnswered(null);
    else return false;
    return true;
  });

  function reply(message: Message) {
    setAnswered(message.id);
    setFocusKey((count) => count + 1);
  }

  const actionsOf = (line: MessageLine) =>
    messageActions(line, {
      isMember: room !== undefined,
      isStarred: stars.ids.has(line.message.id),
      isLoaded: messages.some(({ id }) => id === line.message.id),
      close: () => setSheet(null),
      reply,
      star: stars.toggle,
      say: toast.show,
      hide(messageId) {
        hiddenList.hide(messageId);
        undoToast.show('Deleted for you', () => hiddenList.show(messageId));
      },
      erase: (messageId) => setSheet({ kind: 'erase', messageId }),
      report: (message) => setSheet({ kind: 'report', message }),
    });

  const chat: ChatContextValue = {
    roomId,
    hasFaces: shown?.kind === 'friends' || shown?.kind === 'family',
    invert: embedded && p.theme === 'dark',
    onHold: (line, anchor) => setSheet({ kind: 'menu', line, anchor }),
    onReply: room ? reply : undefined,
    onQuote: (id) => tellScroll({ type: 'jump', id }),
    onReactions: (messageId) => setSheet({ kind: 'reactions', messageId }),
    onAnswer: (flareId, kind, words) => void checkIns.answer(flareId, kind, words),
    onPlanChanged: reloadPlans,
    openerOf,
    infoOf: ({ memberId, name }) => ({
      label: `${name}: contact info`,
      open: () => router.navigate(`/chat-info/${roomId}?person=${memberId}`),
    }),
    onRetry: thread.retry,
    onDiscard: thread.discard,
  };

  const foreseen = useForeseenPeople(shown, people);
  const header = headerOf(shown, foreseen);
  const picking = { roomId, onItems: sending.attach, onNotice: sending.setNotice };
  const typers = people.filter(({ userId, isSelf }) => !isSelf && typing.typing.includes(userId));
  const writing = typingLine(typers.map(({ name }) => name));
  const isWaiting = lines === null || (thread.loading && messages.length === 0);
  const isEmpty = !isWaiting && !thread.error && messages.length === 0 && outbox.length === 0;
  const status = (
    <ListStatus
      lines={[
        thread.loadingOlder && 'Loading earlier messages…',
        (thread.loading || lines === null) && 'Loading…',
        thread.error,
        isEmpty && room !== undefined && 'No messages yet. Say hello.',
      ]}
      isWaiting={isWaiting && !thread.error}
    />
  );

  return (
    <ThreadStage embedded={embedded} active={isInFront}>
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
      <View style={styles.list}>
        {!isWaiting && !hasOpened && lines.length > 0 && (
          <View aria-hidden style={StyleSheet.absoluteFill}>
            <ListStatus lines={['Loading…']} isWaiting />
          </View>
        )}
        {isWaiting ? (
          status
        ) : (
          <ThreadList
            lines={lines}
            scroll={scroll}
            status={status}
            chat={chat}
            marks={{
              starred: stars.ids,
              reactions: reactions.groups,
              divider: scroll.away.divider,
              flash: scroll.flashed,
              photos: new Map(ledger.entries.map(({ userId, photoUri }) => [userId ?? '', photoUri ?? ''])),
            }}
          />
        )}
        {scroll.away.isAway && (
          <View style={styles.latest}>
            <JumpToLatest count={scroll.away.unseen} onPress={scroll.toLatest} />
          </View>
        )}
        {toast.toast}
        {undoToast.toast}
      </View>

      {room && !isTyping && room.kind !== 'direct' && (
        <TurnStrip roomId={roomId} scope={room.kind === 'couple' ? 'couple' : 'circle'} me={me} />
      )}
      {!isTyping && (typeof above === 'function' ? above({ messages, people, flares: checkIns.list }) : above)}
      <Said text={sending.notice} />
      <Said text={writing} />
      {room ? (
        <>
          {quote && <ReplyBar quote={quote} onClose={() => setAnswered(null)} />}
          {!embedded && !isTyping && !quote && !panel.shown && (
            <QuickChips chips={QUICK_REPLIES} margin={space.gutter} onPick={(text) => sending.write(text)} />
          )}
          <ThreadComposer
            placeholder={placeholderFor(header.person?.name ?? (isGroup(room) ? room.name : ''))}
            draftKey={`thread:${roomId}`}
            emoji={header.person !== null}
            bottom={free}
            expressions={panel.composer}
            active={isInFront}
            focusKey={focusKey}
            onSend={(text) => {
              const isSent = sending.write(text, quote?.id);
              if (isSent) setAnswered(null);
              return isSent;
            }}
            onTyping={typing.typed}
            onAttach={() => setAttaching(true)}
            onCamera={() => void pickAndHand(() => takeWithCamera('photo'), picking)}
            voice={{ start: startRecording, finish: (send) => void sending.finishNote(send) }}
          />
          {panel.shown && (
            <ExpressionPanel
              {...panel.panel}
              roomId={roomId}
              memberId={room.memberId}
              bottom={bottom}
              overlap={Math.max(0, free - 6)}
              onSent={sending.noteSent}
            />
          )}
        </>
      ) : (
        missing !== null && <Ended why={missing} bottom={bottom} />
      )}

      {isAttaching && <AttachSheet {...picking} bottom={bottom} onClose={() => setAttaching(false)} />}
      {shownSheet && (
        <MessageSheets
          sheet={shownSheet}
          roomId={roomId}
          me={me}
          people={people}
          isMember={room !== undefined}
          reactions={reactions.groups}
          actions={actionsOf}
          name={header.person?.name}
          bottom={bottom}
          onOpen={setSheet}
          onQuickText={(text, { id }) =>
            sending.write(text, messages.some((message) => message.id === id) ? id : undefined)
          }
          onReact={reactions.react}
          erase={thread.eraseForEveryone}
        />
      )}
    </ThreadStage>
  );
}

/** None of a message that is gone, which nothing can answer. */
function quoteOfLine(line: MessageLine | undefined, people: readonly RoomPerson[]) {
  if (!line) return null;
  const { message, isHidden } = line;
  return { id: message.id, ...quoteOf(isHidden ? deletedForQuote(message) : message, people) };
}

/** A line over the composer, for as long as there is something to say. */
function Said({ text }: { text: string | null }) {
  const p = useDev2();
  if (text === null) return null;
  return (
    <DText s="small" color={p.muted} accessibilityLiveRegion="polite" style={styles.said}>
      {text}
    </DText>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  latest: { position: 'absolute', right: space.gutter, bottom: space.g12 },
  toast: { bottom: space.g12 },
  said: { paddingHorizontal: space.gutter, paddingVertical: space.g6 },
});
