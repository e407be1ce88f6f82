/*
 * Shows the two options of a pair as large cards with a small "or" between them, and a status line
 * below. The page keeps no state: which side is picked and whether a press is allowed come from
 * the game, and a press hands back the number of its side. Without onPick both cards rest, the
 * picked one stays bright and the other fades.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { useLargeText } from '@/games/kit/look/useLargeText';
import { useSpoken } from '@/games/kit/look/useSpoken';
import { cardLook } from '@/games/party/page/cards';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { ownColours } from '@/platform/screen/ownColours';
import type { TtPair } from './ttPairs';
import type { TtSide } from './ttRules';

type Props = {
  pair: TtPair;
  /**
   * Side 0 is a real pick, so this has to be compared with null and not tested for being truthy.
   */
  picked: TtSide | null;
  /** Absent when the user can't pick now. */
  onPick?: (side: TtSide) => void;
  status: string;
};

export function TtPick({ pair, picked, onPick, status }: Props) {
  const { page, ink, w } = useTrivia();
  // Only the second option is put in lower case, as it stands mid-sentence: Tea and Coffee become
  // "Tea or coffee?". The same words are spoken and used as the group's label.
  const question = `${pair[0]} or ${pair[1].toLowerCase()}?`;
  useSpoken(question);
  return (
    <>
      <GText size={1} accessibilityRole="header" style={[styles.title, ownColours]}>
        This or that
      </GText>
      <View role="group" accessibilityLabel={question} style={styles.cards}>
        <Side side={0} {...{ pair, picked, onPick }} />
        <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.between}>
          <View style={[styles.or, { backgroundColor: page, borderColor: w(0.16) }]}>
            <GText size={14} weight="600" color={ink} allowFontScaling={false}>
              or
            </GText>
          </View>
        </View>
        <Side side={1} {...{ pair, picked, onPick }} />
      </View>
      <GText size={14} lh={20} center color={w(0.75)} aria-live="polite" style={styles.status}>
        {status}
      </GText>
    </>
  );
}

const { from, to, ink: thisInk } = DEV2_TRIVIA.ttThis;
/**
 * The plain colour lies beneath the gradient, so the card still has a ground where no gradient is
 * drawn.
 */
const thisGround = { backgroundColor: from, ...backgroundImage(`linear-gradient(160deg, ${from}, ${to})`) };

type SideProps = Pick<Props, 'pair' | 'picked' | 'onPick'> & { side: TtSide };

function Side({ side, pair, picked, onPick }: SideProps) {
  const t = useTrivia();
  // The line height follows the size: 34 gives 40 and 26 gives 31. The text itself may grow by no
  // more than a further 1.2.
  const size = useLargeText() ? 26 : 34; // or long words would break
  const isThis = side === 0;
  const isPicked = picked === side;
  const option = pair[side];
  const colour = isThis ? thisInk : t.ink;
  // The first card has fixed colours of its own in every scope, while the second takes its look
  // from the current one. That is why only the second passes isPicked on to cardLook.
  const ground = isThis ? [thisGround, { borderWidth: 0 }, ownColours] : cardLook(t, isPicked);
  // The picked card stays enabled for focus even when nothing can be pressed, yet its
  // accessibility state still says disabled. The fading waits for a pick, so before one both cards
  // look equally open.
  return (
    <Press
      onPress={onPick && (() => onPick(side))}
      disabled={!onPick && !isPicked} // or whoever goes by keys would be led away from it
      popOn={isPicked}
      accessibilityRole="button"
      accessibilityLabel={isPicked ? `${option}, your pick` : `Pick ${option}`}
      accessibilityState={{ selected: isPicked, disabled: !onPick }}
      style={[styles.card, ground, picked !== null && !isPicked && styles.other]}
    >
      <GText aria-hidden size={12} ls={1} upper color={isThis ? colour : t.w(0.6)} style={isThis && styles.kicker}>
        {isThis ? 'This' : 'That'}
      </GText>
      <GText
        size={size}
        lh={Math.round(size * 1.18)}
        weight="700"
        center
        color={colour}
        numberOfLines={3}
        maxFontSizeMultiplier={1.2}
      >
        {option}
      </GText>
    </Press>
  );
}

/**
 * The "or" is 46 high, but its margins of -17 above and below leave 12, the height of the gap it
 * sits in. So it overlaps both cards without pushing them apart; the zIndex keeps it on top, and
 * pointerEvents lets presses through to the cards.
 */
const styles = StyleSheet.create({
  title: { position: 'absolute', color: 'transparent' }, // for those who listen, and where the keys begin
  cards: { flexGrow: 1 },
  card: {
    flexGrow: 1,
    flexBasis: 0,
    minHeight: 150,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 20,
    borderRadius: 28,
  },
  kicker: { opacity: 0.75 },
  other: { opacity: 0.4 },
  between: { height: 12, zIndex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  or: {
    width: 46,
    height: 46,
    marginVertical: -17,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 23,
    borderWidth: 1,
  },
  status: { marginTop: 14, minHeight: 40 },
});
