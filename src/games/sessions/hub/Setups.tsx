/*
 * Lets the user choose the options of a game in a circle and starts it from them. useSetups holds
 * which setup is open and what was chosen, and SetupOf shows the component for that kind, with
 * this state and the Hub of the page as props. A setup writes most of its changes back through
 * pick, so the choices outlive it when it closes. Starting goes to begin with a function that
 * resolves to a string, except for a trivia pack, which goes to start.
 */
import { type ReactNode, Suspense, useState } from 'react';
import { reported } from '@/backend/client/report';
import type { GameKind } from '@/backend/models/game';
import { counted } from '@/counted';
import { startBlockade } from '@/games/board/blockade/blockade';
import { triviaRefusal } from '@/games/content/triviaFilter';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { RosterCard } from '@/games/kit/trivia/RosterCard';
import { TRIVIA } from '@/games/party/decks/triviaPacks';
import { giveHcConsent, startHotCold } from '@/games/party/hot-and-cold/hotColdData';
import {
  areaLine,
  HC_DEFAULT_RADIUS,
  insideLine,
  radiusAt,
  radiusFraction,
} from '@/games/party/hot-and-cold/hotColdRules';
import { useHere } from '@/games/party/hot-and-cold/useHere';
import { mlSpicyPeople, setMlSpicy, startMostLikely } from '@/games/party/most-likely/mostLikely';
import { SC_GENRES, SC_MAX } from '@/games/party/story/scRules';
import { startStoryChain } from '@/games/party/story/storyChain';
import { startThisOrThat } from '@/games/party/this-or-that/thisOrThat';
import { startCircleTrivia } from '@/games/party/trivia/circleTrivia';
import { useHardwareBack } from '@/ui/back';
import { openLobby } from '../data/lobbies';
import { SETUPS } from '../live/kinds';
import { MOVE_SECONDS, QUESTIONS } from '../model/gameKinds';
import type { GamePerson } from '../model/gamePerson';
import { refusalLine } from '../model/refusals';
import type { TriviaChoice } from '../model/triviaChoice';
import type { useAttempts } from './attempts';
import { LobbyLoading, LobbyPage } from './hubParts';
import type { TriviaStart } from './triviaStart';

type SetupKind = keyof typeof SETUPS;

/** What the setups need of the page that opens them. */
export type Hub = {
  circleId: string;
  /** The circle's. */
  name: string;
  /**
   * Compared with the userId of people. Where it is null or matches nobody, meOf makes up a person
   * called "You".
   */
  me: string | null;
  /**
   * A different id from `me`: it goes to useHere, for hot and cold.
   */
  myMemberId: string | null;
  people: readonly GamePerson[];
  /**
   * The clock of trivia. Blockade has its own among the choices, as bkTimed.
   */
  timed: boolean;
  setTimed: (timed: boolean) => void;
  /**
   * Its choice is what the trivia setup opens with, if there is one.
   */
  startTrivia?: TriviaStart;
  start: (kind: GameKind, pack?: string) => void;
  /** Opens the game that this starts. `step` names it in reports. */
  begin: (
    step: string,
    start: () => Promise<string>,
    fallback?: string,
    sentenceOf?: (error: unknown) => string | null,
  ) => Promise<boolean>;
  /**
   * Shared by the setups: frameOf shows its busy and error on whichever is open.
   */
  attempt: ReturnType<typeof useAttempts>;
};

/** What was chosen last; it is still there when a setup opens again. */
const FIRST_CHOICES = {
  deck: 'chaos',
  spicyYes: [] as readonly string[],
  topic: 'food',
  genre: 1,
  line: '',
  four: false,
  walls: 10,
  bkTimed: false,
  meHides: true,
  radius: HC_DEFAULT_RADIUS,
};

/**
 * Looks at own keys, so a name inherited from Object.prototype, such as "toString", doesn't count
 * as a setup.
 */
export const hasSetup = (kind: GameKind): kind is SetupKind => Object.hasOwn(SETUPS, kind);

/**
 * The choices are kept here because the setups unmount when they close. `first` counts on the
 * first render only; a later change of it opens nothing.
 */
export function useSetups({ circleId, attempt }: Hub, first: SetupKind | null) {
  const [open, setOpen] = useState(first);
  const [choices, setChoices] = useState(FIRST_CHOICES);
  // Merges into the newest choices rather than those of the render, so an answer that comes late,
  // like the list from mlSpicyPeople, doesn't undo what was picked meanwhile.
  const pick = (change: Partial<typeof FIRST_CHOICES>) => setChoices((shown) => ({ ...shown, ...change }));
  const close = () => setOpen(null);
  // `open` is the value from the render, so the answer still tells whether a setup was open before
  // close ran.
  useHardwareBack(() => {
    close();
    return open !== null;
  });
  return {
    open,
    choices,
    pick,
    close,
    show(kind: SetupKind) {
      // An error from an earlier attempt would otherwise stand on the setup that opens now.
      attempt.clear();
      setOpen(kind);
      if (kind !== 'mostlikely') return;
      // The setup is open already and shows the list kept from before until this one arrives. If
      // reading fails, that is reported and the old list stays.
      mlSpicyPeople(circleId).then((spicyYes) => pick({ spicyYes }), reported('groupGames.spicy'));
    },
  };
}

type Props = { setups: ReturnType<typeof useSetups>; hub: Hub };

/** The setup that is open, in place of the page. */
export function SetupOf(props: Props): ReactNode {
  // Has its own way back, so that the user can leave a setup that is still loading.
  const loading = (
    <TriviaScope mode="group">
      <LobbyPage onBack={props.setups.close} head={null}>
        <LobbyLoading />
      </LobbyPage>
    </TriviaScope>
  );
  return (
    <Suspense fallback={loading}>
      <OpenSetup {...props} />
    </Suspense>
  );
}

function OpenSetup(props: Props): ReactNode {
  const { open } = props.setups;
  if (open === null) return null;
  // Returned before the TriviaScope below; it is given its mode as a prop instead.
  if (open === 'trivia') return <Trivia {...props} />;
  // The returns above have narrowed `open`, so this needs a component for each SetupKind but
  // trivia. A kind added to SETUPS has to be added here too.
  const Setup = { mostlikely: MostLikely, thisorthat: ThisOrThat, story: Story, blockade: Blockade, hotcold: HotCold }[
    open
  ];
  return (
    <TriviaScope mode="group">
      <Setup {...props} />
    </TriviaScope>
  );
}

const frameOf = ({ setups, hub: { attempt } }: Props) => ({
  busy: attempt.busy,
  error: attempt.error,
  onBack: setups.close,
});

const SECONDS = MOVE_SECONDS.trivia;
/**
 * Rounded up to whole minutes: 10 questions of 20 seconds would be 200 seconds, which reads "About
 * 4 min".
 */
const TIMED_LENGTH = `About ${Math.ceil((QUESTIONS * SECONDS) / 60)} min · ${SECONDS}s each`;
/**
 * Limits the faces, not the count: with 14 people the head says 14 and the card gets the first 10.
 */
const FACES = 10;

function Trivia(props: Props) {
  const { circleId, name, me, people, timed, setTimed, startTrivia, start, begin } = props.hub;
  function onStart(choice: TriviaChoice) {
    if (choice.kind === 'pack') return start('trivia', choice.id);
    // triviaRefusal is asked for a sentence only where refusalLine has none.
    void begin(
      'startBank',
      () => startCircleTrivia(circleId, choice.filter, timed),
      undefined,
      (error) => refusalLine(error) ?? triviaRefusal(error),
    );
  }
  const roster = (
    <RosterCard
      head={`${counted(people.length, 'person', 'people')} here`}
      note="Up to 8 play"
      people={people.slice(0, FACES)}
      me={me}
      footnote="You start it, and anyone here can join until you begin."
    />
  );
  return (
    <SETUPS.trivia
      {...frameOf(props)}
      mode="group"
      where={name}
      people={roster}
      packs={TRIVIA}
      initial={startTrivia?.choice}
      clock={{ timed, onChange: setTimed }}
      lengthHint={timed ? TIMED_LENGTH : 'No clock. The next question comes when everyone has answered.'}
      onStart={onStart}
    />
  );
}

function MostLikely(props: Props) {
  const { circleId, name, me, people, begin, attempt } = props.hub;
  const { choices, pick } = props.setups;
  // Goes through attempt, so a press while something else runs is dropped.
  const sayYes = (on: boolean) =>
    void attempt.run({
      where: 'groupGames.sayMl',
      fallback: "That didn't change. Try again.",
      async act() {
        // The change has to be done before the list is read, or the list would lack it. Reading it
        // again also brings in what others have said since.
        await setMlSpicy(circleId, on);
        pick({ spicyYes: await mlSpicyPeople(circleId) });
      },
    });
  return (
    <SETUPS.mostlikely
      {...frameOf(props)}
      where={name}
      people={people}
      me={me}
      deck={choices.deck}
      onDeck={(deck) => pick({ deck })}
      spicyYes={choices.spicyYes}
      onSpicy={sayYes}
      onStart={() => void begin('startMl', () => startMostLikely(circleId, choices.deck))}
    />
  );
}

function ThisOrThat(props: Props) {
  const { circleId, me, people, begin } = props.hub;
  const { choices, pick } = props.setups;
  return (
    <SETUPS.thisorthat
      {...frameOf(props)}
      people={people}
      me={me}
      couple={false}
      topic={choices.topic}
      onTopic={(topic) => pick({ topic })}
      onStart={() => void begin('startTt', () => startThisOrThat(circleId, choices.topic))}
    />
  );
}

function Story(props: Props) {
  const { circleId, begin } = props.hub;
  const { choices, pick } = props.setups;
  // Trimmed for the check and for the start; the field itself keeps the text as typed.
  const line = choices.line.trim();
  async function onStart() {
    const start = () => startStoryChain(circleId, choices.genre, line);
    // A line of nothing but spaces starts nothing. The draft is emptied once begin answers true,
    // so a start that fails doesn't lose it.
    if (line && (await begin('startSc', start, "The story didn't open. Try again."))) pick({ line: '' });
  }
  // A genre other than 2, 3 or 4 is stored as 1: 3 stays 3, and 7 becomes 1.
  return (
    <SETUPS.story
      {...frameOf(props)}
      genres={SC_GENRES}
      genre={choices.genre}
      onGenre={(genre) => pick({ genre: [2, 3, 4].includes(genre) ? genre : 1 })}
      line={choices.line}
      onLine={(text) => pick({ line: text })}
      max={SC_MAX}
      lengthLine="6 lines or more · one at a time"
      onStart={() => void onStart()}
    />
  );
}

/**
 * Some setups need a person for the user even where people doesn't contain them.
 */
const meOf = ({ me, people }: Hub): GamePerson =>
  people.find(({ userId }) => userId === me) ?? { userId: me ?? '', name: 'You' };

function Blockade(props: Props) {
  const { circleId, begin } = props.hub;
  const { choices, pick } = props.setups;
  const { four, walls, bkTimed: timed } = choices;
  return (
    <SETUPS.blockade
      {...frameOf(props)}
      me={meOf(props.hub)}
      four={four}
      onFour={(on) => pick({ four: on })}
      walls={walls}
      onWalls={(each) => pick({ walls: each })}
      timed={timed}
      onTimed={(on) => pick({ bkTimed: on })}
      label={four ? 'Open a table for four' : 'Open a table'}
      onStart={() => void begin('startBk', () => startBlockade(circleId, { four, walls, timed }))}
    />
  );
}

const HC_COUNTDOWN = 30;
const HC_CONSENT =
  'Starting shares your exact location with the players for this game only. Nobody sees where you are, only how far. It is deleted when the game ends.';

function HotCold(props: Props) {
  const { circleId, me, myMemberId, begin } = props.hub;
  const { choices, pick } = props.setups;
  const { meHides, radius } = choices;
  const here = useHere(circleId, myMemberId, 'groupGames.hcHere');
  // Counts as 0 until `here` is known, which leaves the line about it out below. It follows the
  // radius as that is changed.
  const inside = here?.inside(radius) ?? 0;
  // The id comes from startHotCold, so consent and lobby have to wait for it, and neither happens
  // if it fails. A lobby that fails to open is reported, and begin still gets the id.
  async function start() {
    const id = await startHotCold(circleId, { meHides, radius });
    giveHcConsent(id, me);
    await openLobby(id, HC_COUNTDOWN).catch(reported('groupGames.hcLobby')); // the game can be begun without it
    return id;
  }
  // The control works in fractions while the choice holds the radius; radiusFraction and radiusAt
  // translate between them and have to match, or the control would jump after a change.
  return (
    <SETUPS.hotcold
      {...frameOf(props)}
      me={meOf(props.hub)}
      meHides={meHides}
      onMeHides={(hides) => pick({ meHides: hides })}
      areaLabel={areaLine(radius)}
      around={here?.label ? `Around ${here.label}` : undefined}
      radiusFraction={radiusFraction(radius)}
      onRadiusFraction={(part) => pick({ radius: radiusAt(part) })}
      inside={inside > 0 ? insideLine(inside) : undefined}
      consent={HC_CONSENT}
      label={meHides ? 'Invite & start hiding' : 'Invite & start'}
      onStart={() => void begin('startHc', start)}
    />
  );
}
