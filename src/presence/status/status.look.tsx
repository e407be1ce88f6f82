/*
 * Draws the presence sheets and their smaller parts in fixed states, to be looked at rather than
 * used. The sheets go through Beneath, which puts them on a home stage with the given rooms and
 * members and lays them over a plain screen. Suggestions goes another way: it gets its room,
 * partner and messages as props, and so takes just the design scope and the same screen. Long
 * names and warnings show how the layout copes.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { toMessage } from '@/backend/models/message';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { IconHeart, IconHome } from '@/ui/dev2/icons';
import { type FakeMember, fakeRoom, HomeStage } from '../home/home.fake';
import { AskCard } from './AskCard';
import { CheckInSuggestions } from './CheckInSuggestions';
import { CheckInSheet } from './CheckInSheet';
import { DarkSheet } from './DarkSheet';
import { FeelingSheet } from './FeelingSheet';
import { MoonCard } from './MoonCard';
import { RoomChoices } from './RoomChoices';
import { SheetFoot } from './SheetFoot';
import { StatusSheet } from './StatusSheet';
import { FieldKicker, SheetLine } from './texts';

/**
 * The pieces are held at fixed values, so a press on them changes nothing.
 */
const none = () => {};
/**
 * One short name and one long one, so that lists, labels and footers show both.
 */
const circles = [fakeRoom(1, 'Family'), fakeRoom(2, 'The people who walk on Sunday mornings', 'friends')];
const people: FakeMember[] = [
  { name: 'Tomás', tone: 'rose' },
  { name: 'Maximiliana Fernandes de Albuquerque', tone: 'gold' },
  { name: 'Sam', tone: 'ink', paused: 95 },
  { name: 'Ada', tone: 'sage' },
];

/**
 * Ten minutes old when the module loads, which is within the two hours for which "on the way"
 * leads to a suggestion. The sender has to be the partner's member id in Suggestions, or it
 * wouldn't count as the partner's words.
 */
const omw = toMessage({
  sender_member_id: 'noor',
  kind: 'text',
  body: 'omw',
  created_at: new Date(Date.now() - 600_000).toISOString(),
});

export const Feeling = () => (
  <Beneath rooms={circles}>
    <FeelingSheet />
  </Beneath>
);
export const FeelingForNobody = () => (
  <Beneath>
    <FeelingSheet />
  </Beneath>
);
export const Dark = () => (
  <Beneath>
    <DarkSheet />
  </Beneath>
);
/**
 * The people are keyed by the id of room 1. This relies on the id coming from the number and not
 * from the name, which is empty here.
 */
export const CheckIn = () => (
  <Beneath rooms={circles} members={{ [fakeRoom(1, '').id]: people }}>
    <CheckInSheet />
  </Beneath>
);
/**
 * Only Family, and no members given for it.
 */
export const CheckInAlone = () => (
  <Beneath rooms={circles.slice(0, 1)}>
    <CheckInSheet />
  </Beneath>
);
export const CheckInWithoutCircle = () => (
  <Beneath>
    <CheckInSheet />
  </Beneath>
);

/** As high as what it holds, and with everything that the three have in some state. */
export const Pieces = () => (
  <Beneath>
    <StatusSheet
      title="Everything at once"
      sub="And a line that says what it is for, as long as it has to be."
      onClose={none}
      footer={
        <SheetFoot
          line="Shared with Family and The people who walk on Sunday mornings"
          warn="You're offline. Check your connection and try again."
          label="Send to Maximiliana Fernandes de Albuquerque and Tomás"
          onPress={none}
          textAction="Keep sharing"
          onText={none}
        />
      }
    >
      <MoonCard clock="00:30" day="tomorrow" letter="Ines" uri={null} />
      <FieldKicker>Ask</FieldKicker>
      <AskCard
        items={[
          { key: 'home', title: 'Home safe?', answers: "I'm home · On my way · Not yet", icon: IconHome },
          { key: 'thought', title: 'Thinking of you', answers: 'No reply needed', icon: IconHeart },
        ]}
        value="home"
        onChange={none}
      />
      <FieldKicker right="Change" onRight={none}>
        To · The people who walk on Sunday mornings
      </FieldKicker>
      <RoomChoices rooms={circles} value={circles[1]?.id ?? ''} onChange={none} />
      <SheetLine>Sam is paused until 18:00.</SheetLine>
      <SheetLine warn>This check-in didn't reach Tomás. Try again.</SheetLine>
    </StatusSheet>
  </Beneath>
);

/** Above the chat of a couple, with nothing said yet but that one is on the way. */
export const Suggestions = () => (
  <Dev2Scope variant="room">
    <Screen>
      <View style={{ marginTop: 120 }}>
        <CheckInSuggestions
          room={{ id: 'us', kind: 'couple', memberId: 'ada' }}
          partner={{ memberId: 'noor', name: 'Noor', userId: null }}
          messages={[omw]}
          flares={[]}
          isRead
          entries={[]}
        />
      </View>
    </Screen>
  </Dev2Scope>
);

/**
 * Hands everything but the children on to HomeStage, so a new option there needs no change here.
 */
function Beneath({ children, ...home }: Parameters<typeof HomeStage>[0]) {
  return (
    <HomeStage {...home}>
      <Screen>{children}</Screen>
    </HomeStage>
  );
}

/**
 * Has to be drawn within a design scope, since it reads the page colour from it. The title is
 * taken out of the layout and drawn first, so the children get the full height and cover it.
 */
function Screen({ children }: { children: ReactNode }) {
  const { page } = useDev2();
  return (
    <View style={{ flex: 1, backgroundColor: page }}>
      <View style={{ position: 'absolute', padding: 22 }}>
        <DText s="display.lg">The screen beneath</DText>
      </View>
      {children}
    </View>
  );
}
