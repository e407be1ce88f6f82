/*
 * Sets up the joining screens with made-up data, one exported component for each state worth
 * looking at. PeopleStage answers the backend procedures by name, and Opened supplies the route's
 * parameters. Small builders make the rows, so an export says only what is special about its
 * state. Long names, pending answers and failures are there to show how the layout copes with
 * them.
 */
import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { circleOf, idOf } from '@/testing/signedIn';
import { Page } from '@/ui/classic/Page';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { Opened } from '../opened.fake';
import { connectionWith, PeopleStage } from '../people/people.fake';
import { AskCard } from '../unused/AskCard';
import { InvitationCards } from './InvitationCards';
import { InvitationsPage } from './InvitationsPage';
import { InvitationsRow } from './InvitationsRow';
import { JoinPage } from './JoinPage';
import { JoinRequestList } from '../unused/JoinRequestList';
import { JoinRequestPage } from './JoinRequestPage';

/**
 * Long enough to show how names wrap or get cut.
 */
const LONG = 'The people who walk on Sunday mornings, whatever the weather';
const family = circleOf(1, 'Family');
/**
 * Counted from now, with 86,400,000 ms to a day, so the rows don't go stale: 6 gives an end in six
 * days, -1 a start yesterday.
 */
const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString();
/**
 * Never settles, which holds a screen in its loading state.
 */
const never = () => new Promise(() => {});
/**
 * Throws the kind of error with which fetch rejects when the network can't be reached.
 */
const fails = () => {
  throw new TypeError('Failed to fetch');
};

type Stage = Omit<ComponentProps<typeof PeopleStage>, 'children'>;

/**
 * Null stands for a code that nothing is found for, and gives no rows; an object is laid over an
 * ordinary circle. answers is spread last, so a caller can replace peek_join_code itself.
 */
function join(peek: object | null, by: Record<string, string> = {}, answers: Stage['answers'] = {}) {
  const found = { kind: 'circle', name: 'Climbing', tone: null, standing: 'new', request_id: null, circle: null };
  return (
    <PeopleStage rooms={[family]} answers={{ peek_join_code: () => (peek ? [{ ...found, ...peek }] : []), ...answers }}>
      <Opened by={{ code: 'WM8Q0W', ...by }}>
        <JoinPage />
      </Opened>
    </PeopleStage>
  );
}

const noor = { kind: 'couple', name: 'Noor', tone: 'sand' };

/**
 * Three characters, where the form looks up codes of six, so this shows the page before any
 * look-up.
 */
export const JoinEmpty = () => join(null, { code: 'WM8' });
export const JoinChecking = () => join(null, {}, { peek_join_code: never });
export const JoinWrongCode = () => join(null);
export const JoinOffline = () => join(null, {}, { peek_join_code: fails });
export const Join = () => join({});
export const JoinLongName = () => join({ name: LONG });
export const JoinPartner = () => join(noor, { couple: '1' });
/**
 * The id is that of the circle in the stage's rooms, so the page can find it among the user's own.
 */
export const JoinAlready = () => join({ standing: 'already', circle: family.id });
/**
 * An open request needs both fields: the form takes over request_id only when the standing is
 * 'asked'.
 */
export const JoinAsked = () => join({ standing: 'asked', request_id: idOf(1) });
export const JoinAskedPartner = () => join({ ...noor, standing: 'asked', request_id: idOf(1) }, { couple: '1' });

/**
 * The circle's id is set 50 above the row's, so request 1 belongs to circle 51 and the two can't
 * be mixed up within these few rows.
 */
const request = (n: number, requester_name: string, circle_name: string, kind = 'friends') => ({
  id: idOf(n),
  constellation_id: idOf(n + 50),
  circle_name,
  kind,
  requester_name,
  requester_tone: 'rose',
  created_at: inDays(-1),
  expires_at: inDays(6),
});
const invitation = (n: number, invited_by_name: string, name: string, kind = 'friends') => ({
  id: idOf(n),
  constellation_id: idOf(n + 50),
  name,
  kind,
  invited_by_name,
  expires_at: inDays(6),
});
/**
 * The user's own requests; any state other than 'pending' gives the card its settled wording and
 * the "Delete" button.
 */
const mine = (n: number, name: string, kind = 'circle', state = 'pending') => ({
  id: idOf(n),
  kind,
  name,
  state,
  expires_at: inDays(6),
});

/**
 * The route's id is idOf(1), so a request must be built with 1 to be the one that this page is
 * opened for.
 */
const asked = (...requests: object[]) => (
  <PeopleStage answers={{ join_requests_to_me: () => requests }}>
    <Opened by={{ id: idOf(1) }}>
      <JoinRequestPage />
    </Opened>
  </PeopleStage>
);
export const Request = () => asked(request(1, 'Noor', 'Climbing'));
export const RequestOfPartner = () => asked(request(1, 'Maximiliana Fernandes de Alcântara', 'Us', 'couple'));
/**
 * No rows at all, for the text about a request that is no longer open.
 */
export const RequestGone = () => asked();

const invitations = (stage: Stage) => (
  <PeopleStage {...stage}>
    <InvitationsPage />
  </PeopleStage>
);
/**
 * All sources at once: a chat request in each direction, a request to the user, an invitation and
 * a request of their own.
 */
export const Invitations = () =>
  invitations({
    connections: [
      connectionWith('Sam', { status: 'pending', incoming: true, roomId: null }),
      connectionWith('Maximiliana Fernandes', { status: 'pending', roomId: null }),
    ],
    answers: {
      join_requests_to_me: () => [request(1, 'Noor', 'Climbing')],
      my_invitations: () => [invitation(2, 'Tomás', LONG)],
      my_join_requests: () => [mine(3, 'Choir')],
    },
  });
export const InvitationsOfPartners = () =>
  invitations({
    answers: {
      my_invitations: () => [invitation(2, 'Tomás', 'Us', 'couple')],
      // A pending request for a partner beside a declined one with a long name, for both forms of
      // the card.
      my_join_requests: () => [mine(3, 'Ada', 'couple'), mine(4, LONG, 'circle', 'declined')],
    },
  });
export const InvitationsEmpty = () => invitations({});
/**
 * One source is enough to keep the page waiting, as the others have nothing held back.
 */
export const InvitationsLoading = () => invitations({ answers: { my_invitations: never } });
export const InvitationsFailed = () => invitations({ answers: { my_invitations: fails } });

/**
 * Shared by the row and the cards below, so both show the same two invitations.
 */
const two = [invitation(1, 'Tomás', 'Climbing'), invitation(2, 'Noor', 'Us', 'couple')];
export const InOtherScreens = () => (
  <PeopleStage answers={{ my_invitations: () => two }}>
    <PeoplePage>
      <InvitationsRow />
      <View style={{ marginTop: pgap.cards }}>
        <InvitationCards />
      </View>
    </PeoplePage>
  </PeopleStage>
);

/**
 * A long circle name on one card and a long person's name on the other.
 */
const asking = [request(1, 'Noor', LONG), request(2, 'Maximiliana Fernandes de Alcântara', 'Us', 'couple')];
export const Classic = () => (
  <PeopleStage answers={{ join_requests_to_me: () => asking }}>
    <Page gap={14}>
      <JoinRequestList />
      <AskCard
        mine
        kind="Your request"
        title="You asked to join Choir"
        body="You'll be in when they accept."
        face={{ letter: 'Ines', tone: 'sage' }}
      />
    </Page>
  </PeopleStage>
);
