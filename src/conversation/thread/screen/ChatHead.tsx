/*
 * Gathers what the head of a chat shows from the room, its people and the ledger, and hands it to
 * ThreadHead. A press on a call button doesn't dial; it only stores the kind of call asked for. An
 * effect waits until the room and the others are known, then has the request cleared and the call
 * dialled. The request can also come from the AskedCall context, and is then taken up here as soon
 * as the chat is ready.
 */
import { router } from 'expo-router';
import { useContext, useEffect, useEffectEvent, useState } from 'react';
import { useCalls } from '@/calls/CallContext';
import { useLightTime } from '@/presence/beacon/useLightTime';
import { rowState } from '@/rooms/ledger/presence';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import type { Room, RoomPerson } from '@/rooms/room';
import { isGroup } from '@/rooms/roomKinds';
import { disappearLabel } from '@/rooms/thread/disappearing';
import { useCirclesUnread } from '@/rooms/UnreadContext';
import { useStore } from '@/store';
import { useBack } from '@/ui/back';
import { chatsLabel } from '@/ui/unreadLabels';
import { circleKicker, liveChipLine } from '../../list/presenceLines';
import { AskedCall, type CallKind } from './askedCall';
import { type HeadChip, ThreadHead } from './ThreadHead';
import { headerOf } from './threadHeader';

type Props = {
  roomId: string;
  room: Room | undefined;
  people: readonly RoomPerson[];
  ledger: readonly LedgerEntry[];
  /** The user is no longer in it: they can't call the others, and aren't told how these are. */
  isOver: boolean;
  /** Who is there or how they are has not been read. */
  isWaiting: boolean;
};

/** Keeps their place. */
const SOMEBODY: HeadChip[] = [{ key: '', line: ' ', letter: '', tone: 'neutral', userId: null, quiet: true }];

/**
 * A room that isn't loaded is taken for a circle: with three people known it gets circleKicker(3),
 * with none the plain word.
 */
function kickerOf(room: Room | undefined, count: number): string {
  if (room && !isGroup(room)) return 'Chat';
  return count > 0 ? circleKicker(count) : 'Circle'; // until it is known how many there are
}

/** Whose chat it is, how they are, and the way to call them. */
export function ChatHead({ roomId, room, people, ledger, isOver, isWaiting }: Props) {
  const now = useLightTime();
  const back = useBack();
  const elsewhere = useCirclesUnread(roomId);
  const { dial, blocked } = useCalls();
  const { title, person, others } = headerOf(room, people);
  // An empty list means that nobody has been read yet, not that the user is alone.
  const isAlone = people.length > 0 && others.length === 0;
  const isBlocked = useStore(blocked).has(person?.userId ?? '');
  const stays = room?.disappearSeconds ? disappearLabel(room.disappearSeconds) : null;

  const own = useState<CallKind | null>(null);
  // The local state is created in either case, as hooks must run in the same order at every
  // render. It is used only where no AskedCall value is provided.
  const [asked, setAsked] = useContext(AskedCall) ?? own;
  // People already at hand are enough to call, even while the rest is still being read.
  const isKnown = room !== undefined && (!isWaiting || others.length > 0);
  // As an effect event it sees the latest room, people and ledger, without a change in these
  // running the effect again.
  const callNow = useEffectEvent((kind: CallKind) => void ring(kind));
  useEffect(() => {
    if (asked && isKnown) callNow(asked);
  }, [asked, isKnown]);

  async function ring(kind: CallKind) {
    // Cleared before anything else, also when no call follows. Left standing, the request would
    // dial again when isKnown turned false and true; and asking for the same kind a second time
    // would change nothing, so the effect wouldn't run.
    setAsked(null);
    if (!room || isAlone) return;
    const darkUntil = ledger.find(({ userId }) => userId === person?.userId)?.darkUntil;
    const target = person
      ? { id: roomId, name: person.name, toUser: person.userId, darkUntil }
      : { id: roomId, name: title, group: true, people: others.map(({ userId, name }) => ({ userId, name })) };
    // The call screen opens only once dial answers 'ringing'; after another answer the user stays
    // in the chat.
    if ((await dial(target, kind)) === 'ringing') router.navigate(person ? `/call/${kind}` : '/call/group');
  }

  // Somebody without a ledger entry still gets a chip, a quiet one that says there is no update
  // yet.
  const chips = others.map(({ memberId, userId, name, tone }): HeadChip => {
    const entry = ledger.find((other) => other.memberId === memberId);
    return {
      key: memberId,
      line: entry ? liveChipLine(entry, now) : `${name} · no update yet`,
      letter: name,
      tone,
      userId,
      quiet: !entry || rowState(entry, now) === 'dark',
    };
  });

  return (
    <ThreadHead
      kicker={kickerOf(room, people.length)}
      title={title}
      disappearing={stays && `Disappearing messages: ${stays}`}
      onBack={() => (back.show ? back.go() : router.replace('/signals'))}
      backLabel={elsewhere > 0 ? `Back, ${chatsLabel(elsewhere)}` : 'Back'}
      elsewhere={elsewhere}
      onInfo={() => router.navigate(`/chat-info/${roomId}`)}
      infoLabel={`${title}: ${person ? 'contact' : 'circle'} info${stays ? `. Disappearing messages, ${stays}` : ''}`}
      onCall={isOver || isAlone || isBlocked ? undefined : setAsked}
      chips={isOver ? [] : isWaiting && chips.length === 0 ? SOMEBODY : chips}
      isWaiting={isWaiting}
    />
  );
}
