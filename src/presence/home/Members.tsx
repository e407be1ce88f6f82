/*
 * Lists the people of a circle besides the user, along with what stands there while they load,
 * when a read fails or when nobody has joined. People and the current time both come from the sky,
 * so pauses and cards are judged by the same moment. Each person is turned into card data under
 * the user's preferences and matched with a direct room from the connections.
 */
import type { HomePrefs } from './kit/homePrefs';
import type { Connection } from '@/rooms/people/connection';
import type { Ledger } from '@/rooms/ledger/ledger';
import type { Room } from '@/rooms/room';
import { IconPlus } from '@/ui/dev2/icons';
import { isDarkAt } from '@/rooms/ledger/presence';
import { cardOf } from './kit/cardPerson';
import { HomeLine } from './kit/HomeLine';
import { LoadingCards } from './kit/LoadingCards';
import { opens } from './kit/opens';
import { PeopleStack } from './kit/PeopleStack';
import { PromoCard } from './kit/PromoCard';
import { MemberCard } from './MemberCard';
import type { Sky } from './sky';
import type { Me } from './useMyFace';

type Props = {
  circle: Room;
  me: Me;
  sky: Sky;
  ledger: Ledger;
  connections: readonly Connection[];
  isOffline: boolean;
  prefs: HomePrefs;
};

/** The others of a circle, each on a card. */
export function Members({ circle, me, sky, ledger, connections, isOffline, prefs }: Props) {
  const { now, others, sharing } = sky;
  const paused = others.filter(({ darkUntil }) => isDarkAt(darkUntil, now));
  // With hidePaused on, paused people are put after those who share, so they are still listed.
  // With it off, the order of others stands.
  const members = prefs.hidePaused ? [...sharing, ...paused] : others;
  // An empty list is not enough to say so: the ledger may still be loading or hold the read of
  // another circle.
  const isAlone = ledger.readFor === circle.id && !ledger.loading && others.length === 0;
  // The loading cards need an empty list too, so people already shown stay in place during a later
  // read. An error stands above them and does not replace them.
  return (
    <>
      {ledger.loading && others.length === 0 && <LoadingCards label="Loading your circle" />}
      {ledger.error && <HomeLine warn text={ledger.error} />}
      {isAlone && <HomeLine text="Just you so far." />}
      {isAlone && circle.isAdmin && (
        <PromoCard
          lead={<PeopleStack me={me} people={[]} />}
          title="Invite someone"
          sub={`With a code for ${circle.name}`}
          icon={IconPlus}
          onPress={opens({ pathname: '/invite', params: { id: circle.id } })}
        />
      )}
      {members.map((member) => (
        <MemberCard
          key={member.memberId}
          home="sky"
          person={cardOf(member, now, {
            distance: member.distance,
            metres: prefs.exact,
            battery: prefs.battery,
            offline: isOffline,
          })}
          roomId={circle.id}
          directRoomId={directRoomWith(member.userId, connections)}
          isPair={others.length === 1}
          dim={isOffline}
        />
      ))}
    </>
  );
}

/**
 * A pending request does not count. Null means no accepted connection or one without a room, and
 * the member's card then has no call button.
 */
function directRoomWith(userId: string | null, connections: readonly Connection[]): string | null {
  const theirs = connections.find((connection) => connection.status === 'accepted' && connection.userId === userId);
  return theirs?.roomId ?? null;
}
