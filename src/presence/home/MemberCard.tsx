import { memo } from 'react';
import { MotionRow } from '@/design/motion';
import type { HomeName } from './captions';
import type { CardPerson } from './kit/cardPerson';
import { opens } from './kit/opens';
import { PersonCard } from './kit/PersonCard';
import { useAudioCall } from './useAudioCall';

type Props = {
  /** The home that it stands on, as failures are told of. */
  home: HomeName;
  person: CardPerson;
  roomId: string;
  /** The room of the user and this person alone, if there is one. */
  directRoomId: string | null;
  /** Whether the room has nobody else, so that its chat reaches this person alone. */
  isPair: boolean;
  dim: boolean;
};

/** A member of a room, with what can be done with them. */
function Member({ home, person, roomId, directRoomId, isPair, dim }: Props) {
  const { id, userId, name } = person;
  const call = useAudioCall(`${home}.call`);
  const openPerson = opens({ pathname: '/person/[id]', params: { id, room: roomId } });
  const chatId = directRoomId ?? (isPair ? roomId : null);
  return (
    <MotionRow>
      <PersonCard
        person={person}
        dim={dim}
        onPress={openPerson}
        onMessage={chatId ? opens(`/thread/${chatId}`) : openPerson} // who has no chat with them can ask for one there
        onCall={
          userId && directRoomId
            ? () => void call({ id: directRoomId, name, toUser: userId, darkUntil: null })
            : undefined
        }
        onWhere={opens({ pathname: '/map', params: { room: roomId } })}
        onCheckIn={opens({ pathname: '/flare', params: { room: roomId, to: id } })}
      />
    </MotionRow>
  );
}

/** Each read of a ledger brings all members anew, and mostly one of them has changed. */
export const MemberCard = memo(Member, (a, b) => JSON.stringify(a) === JSON.stringify(b));
