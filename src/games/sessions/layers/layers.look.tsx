/*
 * Shows the lobby pill, the lobby sheet, the nearby invite and the partner's call with fixed data,
 * to be looked at rather than used. The first three draw on one made-up lobby that goes through
 * the real `lobbyView`, so their texts agree with each other. The call gets its texts directly.
 * The handlers do nothing, so a press changes no data.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { idOf } from '@/testing/signedIn';
import { aGame } from '../model/circleGame.fake';
import { LobbyPill } from './LobbyPill';
import { LobbySheet } from './LobbySheet';
import { lobbyView } from './lobbyView';
import { NearbyInvite } from './NearbyInvite';
import { PartnerCall } from './PartnerCall';

const nothing = () => {};
/**
 * One very long name tries the line widths, and one that begins with an accent tries the initial.
 */
const names = ['Ada', 'Noor', 'Annabel-Charlotte Featherstonehaugh', 'Sam', 'Bo', 'Chidi', 'Émile'];
const people = names.map((name, at) => ({ userId: idOf(at + 1), name }));
const me = idOf(1);
/**
 * Takes the second to the sixth person, so five of eight seats are filled, the first of these five
 * is the host, and `me` has no seat.
 */
const game = aGame({
  kind: 'hotcold',
  status: 'open',
  seats: 8,
  players: people.slice(1, 6).map(({ userId }) => userId),
  startsAt: 60_000,
});
/**
 * The last person is invited but not seated, which gives the line about unopened invitations
 * someone to name.
 */
const roster = { people: [{ userId: idOf(7), state: 'unseen' as const }], mutedByMe: false };
/**
 * The time is fixed at 15 seconds against a start at 60, so the clock reads 0:45 on every render.
 */
const view = lobbyView(
  { game, roster, names: new Map(people.map(({ userId, name }) => [userId, name])) },
  me,
  15_000,
  'The lighthouse keepers',
);

function Shown({ children }: { children: ReactNode }) {
  return (
    <View style={{ flex: 1, backgroundColor: useDev2().page }}>
      <TriviaScope mode="group">{children}</TriviaScope>
    </View>
  );
}

export const Pill = () => (
  <Shown>
    <LobbyPill {...view} bottom={110} me={me} busy={false} onOpen={nothing} onAction={nothing} onDismiss={nothing} />
  </Shown>
);
/**
 * The error is filled in on purpose, so that the sheet is seen with its extra line.
 */
export const Sheet = () => (
  <Shown>
    <LobbySheet
      {...view}
      open
      seated={view.people}
      seats={8}
      me={me}
      busy={false}
      error="You didn't get a seat. Try again."
      onMain={nothing}
      onWatch={nothing}
      onMute={nothing}
      onClose={nothing}
    />
  </Shown>
);
/**
 * The shared game is a `hotcold` one because the title in `view.invite` names that game whatever
 * the kind.
 */
export const Nearby = () => (
  <Shown>
    <NearbyInvite person={view.host} me={me} {...view.invite} busy={false} onJoin={nothing} onDismiss={nothing} />
  </Shown>
);
/**
 * Wrapped in the same two scopes as in `TakeoverLayer`, since the colours depend on them.
 */
export const Call = () => (
  <Dev2Scope>
    <TriviaScope mode="couple" dark>
      <PartnerCall
        open
        kicker="Maximiliana Fernandes de is playing alone"
        name="Maximiliana Fernandes de"
        userId={idOf(2)}
        me={me}
        title="General knowledge"
        sub="Join them?"
        clock="0:24"
        busy={false}
        error="They've stopped playing. Try again later."
        onJoin={nothing}
        onSoon={nothing}
        onLater={nothing}
      />
    </TriviaScope>
  </Dev2Scope>
);
