/*
 * Opens the couple's quiz that an address names. The address is first turned into a choice, at
 * once for a pack or a night, after a read for an earlier deal. SoloTrivia is mounted when room,
 * both people and choice are there; until then the page shows a reason, the couple's error state
 * or a loading sign.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { CoupleAwaited } from '@/couples/room/CoupleAwaited';
import { useCouple } from '@/couples/room/CoupleContext';
import { pairName } from '@/couples/room/pairName';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { isDealId, isFilter, MIXED } from '@/games/content/triviaFilter';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { TopRow } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine, TriviaLoading } from '@/games/kit/trivia/TriviaLine';
import { isPackId, NIGHT } from '@/games/party/decks/triviaTitles';
import { PartyPage } from '@/games/party/page/PartyPage';
import { refusalLine } from '@/games/sessions/model/refusals';
import { useGameMusic } from '@/games/sessions/sound/useGameSound';
import { useBack } from '@/ui/back';
import { type CoupleChoice, readCoupleDeal } from './coupleTrivia';
import { SoloTrivia } from './SoloTrivia';

/** Ten questions for one of a couple, or for both. */
export function TriviaScreen() {
  const { phase, room, me, myName, partner, accent } = useCouple();
  const params = useLocalSearchParams<{ pack?: string; filter?: string }>();
  const choice = useChoice(params.pack ?? '', params.filter);
  const back = useBack();
  useGameMusic();
  const where = pairName(myName || 'You', partner?.name);
  const isAlone = phase === 'waiting' || phase === 'none';
  // Having no partner comes before an unknown pack. While the choice is still null this is false,
  // so the page goes on loading and doesn't claim that something is missing.
  const missing = isAlone
    ? refusalLine({ message: 'no_partner_yet' })
    : choice === 'missing' && 'This trivia pack is not here.';
  return (
    <Dev2Scope variant="room" shared={accent}>
      <TriviaScope mode="couple">
        {room && me && partner && choice && choice !== 'missing' ? (
          <SoloTrivia
            roomId={room.id}
            choice={choice}
            me={{ userId: me, name: myName || 'You' }}
            partner={partner.name}
            where={where}
            onBack={back.go}
          />
        ) : (
          <PartyPage top={<TopRow onBack={back.go} where={where} />}>
            {missing ? <TriviaLine>{missing}</TriviaLine> : phase === 'error' ? <CoupleAwaited /> : <TriviaLoading />}
          </PartyPage>
        )}
      </TriviaScope>
    </Dev2Scope>
  );
}

/** What an address names: a pack, a night, or the kind of an earlier deal. Null until that is known. */
function useChoice(pack: string, filter: string | undefined): CoupleChoice | 'missing' | null {
  // The deal's id is kept beside its choice, so an answer for an earlier address can be told from
  // one for the current one.
  const [found, setFound] = useState<{ deal: string; choice: CoupleChoice | 'missing' } | null>(null);
  const deal = isDealId(pack) ? pack : null;
  // Packs and nights need no read, so the effect ends early for them.
  useEffect(() => {
    if (deal === null) return;
    let isWanted = true;
    // A successful read clears isWanted, and later runs then do nothing. A failed one leaves it
    // set: 'missing' is shown for now, and the next run tries again and can replace it.
    const release = eachTimeOnline(async () => {
      if (!isWanted) return; // a quiz that has begun goes on
      try {
        const dealt = await readCoupleDeal(deal);
        if (isWanted) setFound({ deal, choice: dealt ? { pack: NIGHT, filter: dealt.filter } : 'missing' });
        isWanted = false;
      } catch (error) {
        report(error, 'couples.trivia.legacy');
        if (isWanted) setFound({ deal, choice: 'missing' });
      }
    });
    // Clearing the flag also drops a read still under way, so its answer isn't set after the deal
    // has changed or the screen has gone.
    return () => {
      isWanted = false;
      release();
    };
  }, [deal]);
  if (isPackId(pack)) return { pack, filter: null };
  // An absent or unknown filter becomes MIXED, so a night always opens.
  if (pack === NIGHT) return { pack, filter: isFilter(filter) ? filter : MIXED };
  if (deal === null) return 'missing';
  // After a change from deal A to deal B, found still holds A; the ids differ, so this gives null,
  // and thus loading, until B has been read.
  return found?.deal === deal ? found.choice : null;
}
