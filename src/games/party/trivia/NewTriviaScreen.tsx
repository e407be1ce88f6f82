/*
 * Lets a couple choose a trivia pack or a filtered night, then hands the choice to the trivia
 * route through its address. No game is started here; TriviaScreen reads the same pack and filter
 * back from the params.
 */
import { router } from 'expo-router';
import { useCouple } from '@/couples/room/CoupleContext';
import { pairName } from '@/couples/room/pairName';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { initialOf } from '@/design/type/initial';
import { VersusCard } from '@/games/kit/trivia/VersusCard';
import { TRIVIA } from '@/games/party/decks/triviaPacks';
import { NIGHT } from '@/games/party/decks/triviaTitles';
import { useCoupleProblem } from '@/games/sessions/hub/useCoupleProblem';
import type { TriviaChoice } from '@/games/sessions/model/triviaChoice';
import { useBack } from '@/ui/back';
import { TriviaSetup } from './TriviaSetup';

/**
 * A pack travels under its own id, any other choice under NIGHT with its filter. Replacing the
 * route keeps this chooser out of the history, so going back from the quiz doesn't land here
 * again.
 */
function open(choice: TriviaChoice) {
  const params = choice.kind === 'pack' ? { pack: choice.id } : { pack: NIGHT, filter: choice.filter };
  router.replace({ pathname: '/couples/trivia/[pack]', params });
}

/** Where a couple chooses what it is asked about. */
export function NewTriviaScreen() {
  const { room, myName, partner, accent } = useCouple();
  const back = useBack();
  // The page counts as busy until there is a room or a problem. A problem ends the wait, so its
  // text is shown instead of an endless busy state.
  const problem = useCoupleProblem();
  // Partner may be absent; the versus card and the footnote then drop out, and an empty own name
  // becomes 'You'.
  return (
    <Dev2Scope variant="room" shared={accent}>
      <TriviaSetup
        mode="couple"
        where={pairName(myName || 'You', partner?.name)}
        onBack={back.go}
        people={
          partner && (
            <VersusCard
              me={{ name: 'You', letter: initialOf(myName || 'You') }}
              partner={{ name: partner.name, letter: initialOf(partner.name) }}
            />
          )
        }
        packs={TRIVIA}
        lengthHint="Next, play alone or together. Alone, your answers show right away and your partner can join you."
        busy={!room && !problem}
        error={problem}
        footnote={partner ? `${partner.name} is told when you start, and can join.` : undefined}
        onStart={open}
      />
    </Dev2Scope>
  );
}
