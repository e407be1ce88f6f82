/*
 * Renders the people pages in fixed states to be looked at: with connections, with none, loading,
 * failed, scanning, and with a person found. Most go through the stage with made-up connections
 * and answers, while the found card takes its state straight from props. The names, the long one
 * among them, are shared, so the same people appear as rows on the page and in the list of
 * actions.
 */
import { View } from 'react-native';
import { LookPage } from '@/testing/lookPage';
import { GroupCard } from '@/ui/people/cards';
import { Face } from '@/ui/people/Face';
import { Row } from '@/ui/people/Row';
import { personView } from '../personView';
import { ConnectionsPage } from './ConnectionsPage';
import { FoundCard } from './FoundCard';
import { connectionWith, PeopleStage } from './people.fake';
import { PersonActions } from './PersonActions';
import { ScanPage } from './ScanPage';

const nothing = () => {};
/**
 * Long enough to show how names are cut or wrapped beside the buttons.
 */
const long = 'Maximiliana Fernandes da Silva e Albuquerque';
const pending = { status: 'pending', roomId: null } as const;
/**
 * Has a short and a long name for each standing: asking the user, connected, and asked by the
 * user.
 */
const connections = [
  connectionWith('Tomás', { ...pending, incoming: true, tone: 'rose' }),
  connectionWith(long, { ...pending, incoming: true, tone: 'gold' }),
  connectionWith('Noor', { tone: 'sand' }),
  connectionWith(`${long} the younger`),
  connectionWith('Ada', { ...pending, tone: 'ink' }),
  connectionWith(`${long} the elder`, pending),
];
const answers = { my_personal_code: () => 'WXMQ7PR4' };

export const People = () => (
  <PeopleStage connections={connections} answers={answers}>
    <ConnectionsPage />
  </PeopleStage>
);
export const NoPeople = () => (
  <PeopleStage answers={answers}>
    <ConnectionsPage />
  </PeopleStage>
);
/**
 * The promise is never settled, so the user's own code stays in its loading state along with the
 * lists.
 */
export const PeopleLoading = () => (
  <PeopleStage lists="loading" answers={{ my_personal_code: () => new Promise(nothing) }}>
    <ConnectionsPage />
  </PeopleStage>
);
export const PeopleFailed = () => (
  <PeopleStage lists="failed" answers={answers}>
    <ConnectionsPage />
  </PeopleStage>
);

export const Scan = () => (
  <PeopleStage>
    <ScanPage />
  </PeopleStage>
);
/**
 * Needs neither a camera nor a scanner, since the card gets everything through its props.
 */
export const Found = () => (
  <FoundCard
    code="ADA4EVER"
    owner={{ name: 'Ada', tone: 'rose', standing: 'new' }}
    error={null}
    asking={false}
    onAsk={async () => {}}
    onDrop={nothing}
  />
);
/**
 * Puts the long name together with an error, the case that takes the most room, and with the other
 * standing.
 */
export const FoundAndFailed = () => (
  <FoundCard
    code="ADA4EVER"
    owner={{ name: long, tone: 'gold', standing: 'asked_you' }}
    error="That request didn't send. Try again."
    asking={false}
    onAsk={async () => {}}
    onDrop={nothing}
  />
);

/**
 * Finds the connection by the user id that connectionWith makes out of the name, so both have to
 * build it in the same way.
 */
const viewOf = (name: string) =>
  personView({ userId: `user ${name}`, isSelf: false, connections, blocked: [], partner: null });
/**
 * One for each standing: Noor is connected, Ada was asked, Tomás is asking, and Sam is in no
 * connection at all.
 */
const names = ['Noor', 'Ada', 'Tomás', 'Sam'];

/** What is offered of each standing: as buttons, and in the rows of a list. */
export const Actions = () => (
  <PeopleStage>
    <LookPage>
      {names.map((name) => (
        <View key={name}>
          <PersonActions view={viewOf(name)} name={name} userId={name} />
        </View>
      ))}
      <GroupCard>
        {names.map((name) => (
          <Row
            key={name}
            variant="member"
            face={<Face size={40} name={name} />}
            title={name}
            buttons={<PersonActions round view={viewOf(name)} name={name} userId={name} />}
          />
        ))}
      </GroupCard>
    </LookPage>
  </PeopleStage>
);
Actions.shortNames = /^Send a message request, Sam$/; // the pill has no room for all of it
