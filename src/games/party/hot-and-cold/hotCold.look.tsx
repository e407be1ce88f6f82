/*
 * Shows the game's pages with made-up data, so that their look can be judged without a server, a
 * location or a second player. Each export is one state of a page, wrapped in the scopes that give
 * it its colours. Handlers do nothing, and the long names and texts are there to strain the
 * layout.
 */
import type { ReactNode } from 'react';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { eight, idOf, me, nameOf, nothing } from '../page/people.fake';
import { HcConsent, HcResult, HcWatch } from './HcPages';
import { HcHiding, HcSeek } from './HcPlay';
import { HcSetup } from './HcSetup';
import { HC_CONSENT_BODY } from './HotColdGame';

/**
 * The scope for games in a group. Burning sets up the couple's look itself instead.
 */
const Group = ({ children }: { children: ReactNode }) => <TriviaScope mode="group">{children}</TriviaScope>;
/**
 * The person used wherever a name should take up much room.
 */
const long = { userId: idOf(4), name: nameOf(idOf(4)) };
const ada = { userId: me, name: 'You' };
/**
 * The time is a fixed string, so the picture doesn't change from one look to the next.
 */
const frame = { at: '7:41 left', leaving: '', onLeave: nothing, right: null, strip: null };
/**
 * A seeker far away, with all lines filled in. Burning spreads this and changes what differs. `as
 * const` keeps a tone such as 'cold' a literal instead of any string.
 */
const seeking = {
  frame,
  hider: long,
  me,
  metres: 184,
  burning: false,
  word: 'Colder',
  tone: 'cold',
  heat: 0.63,
  age: 'As of 42 s ago',
  last30: '+12 m',
  closest: 'Annabel-Charlotte · 96 m',
  pingLabel: 'Ping Bartholomew van der Berg · 3 left',
  onPing: nothing,
  found: null,
  line: null,
  error: null,
} as const;

/**
 * The fraction and the label are given separately here, while the real screen derives both from
 * one radius. Change them together.
 */
export const Setup = () => (
  <Group>
    <HcSetup
      me={ada}
      meHides
      onMeHides={nothing}
      areaLabel="Within 500 m"
      around="Around Lombok"
      radiusFraction={0.44}
      onRadiusFraction={nothing}
      inside="2 friends are inside this area now"
      consent="Starting shares your exact location with the players for this game only. Nobody sees where you are, only how far. It is deleted when the game ends."
      label="Invite & start hiding"
      onStart={nothing}
      onBack={nothing}
      busy={false}
      error={null}
    />
  </Group>
);
/**
 * Uses the game's own text, so a change of wording shows up here at once.
 */
export const Consent = () => (
  <Group>
    <HcConsent hider={long.name} body={HC_CONSENT_BODY} onYes={nothing} onNo={nothing} />
  </Group>
);
export const Seeking = () => (
  <Group>
    <HcSeek {...seeking} />
  </Group>
);
/**
 * The couple's look at 9 metres. The age is null to leave its line out, and `found` brings in the
 * button that claims the find.
 */
export const Burning = () => (
  <Dev2Scope variant="room" shared="garnet">
    <TriviaScope mode="couple">
      <HcSeek
        {...seeking}
        metres={9}
        burning
        word="Burning"
        tone="warm"
        age={null}
        found={{ label: 'I found Bartholomew van der Berg', waiting: false, onPress: nothing }}
      />
    </TriviaScope>
  </Dev2Scope>
);
/**
 * The hider's page while nobody claims a find, with a toast showing.
 */
export const Hiding = () => (
  <Group>
    <HcHiding
      frame={frame}
      me={ada}
      closest={16}
      closestLine="Annabel-Charlotte is closest"
      pings="3"
      looking="4"
      toast="Noor pinged you"
      claims={[]}
      busy={false}
      error={null}
    />
  </Group>
);
/**
 * Two claims at once, to see them together. The seat is simply the index in the slice, 0 and 1.
 */
export const Claimed = () => (
  <Group>
    <HcHiding
      frame={frame}
      me={ada}
      closest={8}
      closestLine="Noor is right by you"
      pings="3"
      looking="4"
      toast={null}
      claims={eight.slice(3, 5).map((person, seat) => ({ seat, person, onYes: nothing, onNo: nothing }))}
      busy={false}
      error={null}
    />
  </Group>
);
/**
 * The page for somebody who isn't playing, with the same line that the game gives them.
 */
export const Watching = () => (
  <Group>
    <HcWatch hider="Noor" line="Only the people playing see how far apart they are." onBack={nothing} />
  </Group>
);
/**
 * Five rows: the first three get times of 4:12, 5:12 and 6:12, and the last two gave up and are
 * muted.
 */
export const Result = () => (
  <Group>
    <HcResult
      winner={long}
      me={me}
      kicker="Found them first"
      title="Bartholomew van der Berg wins"
      sub="You lasted 6:12"
      rows={eight
        .slice(1, 6)
        .map((person, at) => ({ person, value: at < 3 ? `${at + 4}:12` : 'Gave up', muted: at > 2 }))}
      againLabel="Bartholomew van der Berg hides next"
      onAgain={nothing}
      onDone={nothing}
      busy={false}
      error={null}
    />
  </Group>
);
