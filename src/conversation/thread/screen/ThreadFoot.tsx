import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardShown } from '@/design/scroll/KeyboardLift';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { ExpressionPanel } from '@/expressions/pictures/ExpressionPanel';
import { useExpressionPanel } from '@/expressions/pictures/useExpressionPanel';
import { startRecording } from '@/expressions/voice/recorder';
import { TurnStrip } from '@/games/sessions/TurnStrip';
import { pickAndHand, type PickingChat } from '@/rooms/picking/pickAndHand';
import { takeWithCamera } from '@/rooms/picking/pickers';
import type { Room, RoomPerson } from '@/rooms/room';
import { isGroup } from '@/rooms/roomKinds';
import { typingLine } from '@/rooms/typing/typers';
import type { useTyping } from '@/rooms/typing/useTyping';
import { type Store, useStore } from '@/store';
import { useChainedBack } from '@/ui/back';
import { QuickChips } from '@/ui/dev2/QuickChips';
import { ThreadComposer } from '../../compose/ThreadComposer';
import { quoteOf } from '../lines/messageRow';
import { deletedForQuote, type Line, lineOf } from '../lines/threadLines';
import { QUICK_REPLIES } from '../quickReplyWords';
import type { useSending } from '../state/useSending';
import { Blocked } from './Blocked';
import { Ended } from './Ended';
import { MakingWay } from './MakingWay';
import { ReplyBar } from './ReplyBar';
import { placeholderFor } from './threadHeader';
import type { ThreadSheet } from './ThreadSheets';

/** The message that the next one answers. Each new `run` puts the cursor into the field. */
export type Answered = Store<{ id: string | null; run: number }>;

type Place = {
  roomId: string;
  embedded: boolean;
  /** What stays free under it, in place of the safe area. */
  bottom: number | undefined;
  active: boolean;
  people: readonly RoomPerson[];
  /** The other one, in a room for two. */
  person: RoomPerson | null;
  lines: readonly Line[] | null;
  typing: ReturnType<typeof useTyping>;
  sending: ReturnType<typeof useSending>;
  picking: PickingChat;
  answered: Answered;
  sheet: ThreadSheet;
};

type Props = Place & {
  room: Room | undefined;
  /** Why the user can't write. */
  missing: string | null;
  /** The user has blocked the other one. */
  isBlocked: boolean;
  me: string | null;
  /** Stands over the composer. */
  above: ReactNode;
};

/** All that stands under the lines of a chat. */
export function ThreadFoot({ room, missing, isBlocked, me, above, ...place }: Props) {
  const isKeyboardShown = useKeyboardShown();
  const { roomId, people, person, typing, sending, bottom, active } = place;
  const panel = useExpressionPanel(active && room !== undefined);
  const isReading = !isKeyboardShown && (!panel.shown || panel.panel.leaving);
  const typers = people.filter(({ userId, isSelf }) => !isSelf && typing.typing.includes(userId));
  return (
    <>
      <MakingWay shown={isReading}>
        {room && room.kind !== 'direct' && (
          <TurnStrip roomId={roomId} scope={room.kind === 'couple' ? 'couple' : 'circle'} me={me} />
        )}
        {!isBlocked && above}
      </MakingWay>
      <Said text={sending.notice} error />
      <Said text={typingLine(typers.map(({ name }) => name))} />
      {room && person && isBlocked ? (
        <Blocked userId={person.userId} name={person.name} bottom={bottom} />
      ) : room ? (
        <Writing {...place} room={room} panel={panel} isReading={isReading} />
      ) : (
        missing !== null && <Ended why={missing} bottom={bottom} />
      )}
    </>
  );
}

type WritingProps = Place & {
  room: Room;
  panel: ReturnType<typeof useExpressionPanel>;
  /** Neither a keyboard nor the panel is there to stay. */
  isReading: boolean;
};

function Writing({ room, panel, isReading, ...place }: WritingProps) {
  const { roomId, embedded, bottom, active, people, person, lines, typing, sending, picking, answered, sheet } = place;
  const insets = useSafeAreaInsets();
  const free = bottom ?? insets.bottom + space.g10; // under the message field
  const { id, run } = useStore(answered);
  const quote = quoteOfLine(lineOf(lines, id), people);
  const isAnswering = quote !== null;
  const isAsked = lines?.at(-1)?.row.kind === 'flare'; // its answers say the same, and only they answer it
  const stopAnswering = () => answered.set({ id: null, run });
  useChainedBack(() => {
    if (!isAnswering || panel.open || sheet.get()) return false; // those two close first
    stopAnswering();
    return true;
  });
  return (
    <>
      {quote && <ReplyBar quote={quote} onClose={stopAnswering} />}
      {!embedded && (
        <MakingWay shown={isReading && !quote && !isAsked}>
          <QuickChips chips={QUICK_REPLIES} margin={space.gutter} onPick={(text) => sending.write(text)} />
        </MakingWay>
      )}
      <ThreadComposer
        placeholder={placeholderFor(person?.name ?? (isGroup(room) ? room.name : ''))}
        draftKey={`thread:${roomId}`}
        emoji={person !== null}
        bottom={free}
        expressions={panel.composer}
        active={active}
        focusKey={run}
        onSend={(text) => {
          const isSent = sending.write(text, quote?.id);
          if (isSent) stopAnswering();
          return isSent;
        }}
        onTyping={typing.typed}
        onAttach={() => sheet.set({ kind: 'attach' })}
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
  );
}

/** None of a message that is gone, which nothing can answer. */
function quoteOfLine(line: ReturnType<typeof lineOf>, people: readonly RoomPerson[]) {
  if (!line) return null;
  const { message, isHidden } = line;
  return { id: message.id, ...quoteOf(isHidden ? deletedForQuote(message) : message, people) };
}

/** A line over the composer, for as long as there is something to say. */
function Said({ text, error = false }: { text: string | null; error?: boolean }) {
  const p = useDev2();
  if (text === null) return null;
  return (
    <View style={[styles.said, { backgroundColor: p.dayPill }]}>
      <DText s="small" color={p.muted} accessibilityLiveRegion={error ? 'assertive' : 'polite'}>
        {text}
      </DText>
    </View>
  );
}

const styles = StyleSheet.create({
  said: {
    alignSelf: 'flex-start',
    marginHorizontal: space.gutter,
    marginVertical: space.g4,
    paddingVertical: space.g4,
    paddingHorizontal: space.g12,
    borderRadius: radius.md,
  },
});
