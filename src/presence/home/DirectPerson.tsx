/*
 * Shows one connected person, from the ledger of the direct room that the two share. Once the
 * ledger has an entry for them it becomes a full card; until then a shimmer or a bare card stands
 * in its place.
 */
import type { Connection } from '@/rooms/people/connection';
import { MotionRow } from '@/design/motion';
import { useLedger } from '@/rooms/ledger/useLedger';
import { bareCard, cardOf } from './kit/cardPerson';
import { CardShimmer } from './kit/LoadingCards';
import { opens } from './kit/opens';
import { PersonCard } from './kit/PersonCard';
import { MemberCard } from './MemberCard';
import { useHomeTime } from './useHomeTime';

/**
 * The room is required here, though a connection may lack one, because the ledger and the chat are
 * both found by it.
 */
type Props = { person: Connection & { roomId: string }; dim: boolean };

/** Somebody whom the user is connected with, as their direct room knows them. */
export function DirectPerson({ person, dim }: Props) {
  const { roomId } = person;
  const ledger = useLedger(roomId);
  const now = useHomeTime(ledger);
  // A direct room is for two, so the first entry that isn't the user's own is the other person.
  const other = ledger.entries.find(({ isSelf }) => !isSelf);
  if (other) {
    const card = cardOf(other, now, { offline: dim });
    return <MemberCard home="home.first" person={card} roomId={roomId} directRoomId={roomId} isPair dim={dim} />;
  }
  // Without an entry there is nothing but the connection to go by, so both presses on the bare
  // card lead to the chat.
  const openChat = opens(`/thread/${roomId}`);
  // The shimmer is for a read that has found nobody so far. Once the read is over and there is
  // still no entry, the bare card takes over, so the person doesn't vanish from the list.
  return (
    <MotionRow>
      {ledger.loading ? (
        <CardShimmer />
      ) : (
        <PersonCard person={bareCard(person)} dim={dim} onPress={openChat} onMessage={openChat} />
      )}
    </MotionRow>
  );
}
