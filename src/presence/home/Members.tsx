import type { HomePrefs } from './kit/homePrefs';
import type { Connection } from '@/circles/connection';
import type { Ledger } from '@/rooms/ledger/ledger';
import { isDarkAt } from '../presence';
import { cardOf } from './kit/cardPerson';
import { HomeLine } from './kit/HomeLine';
import { LoadingCards } from './kit/LoadingCards';
import { MemberCard } from './MemberCard';
import type { Sky } from './sky';

type Props = {
  roomId: string;
  sky: Sky;
  ledger: Ledger;
  connections: readonly Connection[];
  isOffline: boolean;
  prefs: HomePrefs;
};

/** The others of a circle, each on a card. */
export function Members({ roomId, sky, ledger, connections, isOffline, prefs }: Props) {
  const { now, others, sharing } = sky;
  const paused = others.filter(({ darkUntil }) => isDarkAt(darkUntil, now));
  const members = prefs.hidePaused ? [...sharing, ...paused] : others;
  const isAlone = ledger.readFor === roomId && others.length === 0;
  return (
    <>
      {ledger.loading && others.length === 0 && <LoadingCards label="Loading your circle" />}
      {ledger.error && <HomeLine warn text={ledger.error} />}
      {isAlone && <HomeLine text="Just you so far." />}
      {members.map((member) => (
        <MemberCard
          key={member.memberId}
          person={cardOf(member, now, {
            distance: member.distance,
            metres: prefs.exact,
            battery: prefs.battery,
            offline: isOffline,
          })}
          roomId={roomId}
          directRoomId={directRoomWith(member.userId, connections)}
          dim={isOffline}
        />
      ))}
    </>
  );
}

function directRoomWith(userId: string | null, connections: readonly Connection[]): string | null {
  const theirs = connections.find((connection) => connection.status === 'accepted' && connection.userId === userId);
  return theirs?.roomId ?? null;
}
