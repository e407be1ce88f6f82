/*
 * Shows how the room divided: a headline, one card per side with a bar as wide as its share, and,
 * while it lasts, a button for the person defending the smaller side. All figures and sentences
 * arrive ready from the parent except the second share, which is worked out here from the first.
 * The defence and the switch button disappear when their props are missing.
 */
import { StyleSheet, View } from 'react-native';
import { minuteClock } from '@/clock';
import { Press } from '@/design/motion/Press';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { accentGround, SecondaryPill } from '@/games/kit/trivia/triviaButtons';
import { cardLook } from '@/games/party/page/cards';
import { Faces } from '@/games/party/page/Faces';
import { RevealHead } from '@/games/party/page/reveal';
import type { GamePerson } from '@/games/sessions/model/gamePerson';

type Side = readonly GamePerson[];

type Props = {
  head: string;
  labels: readonly [string, string];
  /**
   * The share of the first side in whole percent, from 0 to 100.
   */
  pctA: number;
  sides: readonly [Side, Side];
  me: string | null;
  /** Who is to speak for the smaller side, and for how many seconds more. */
  defence: { line: string; left: number } | null;
  /**
   * Runs when the defence line is pressed, which is labelled as opening the voice room.
   */
  onDefence: () => void;
  /** Absent when the user can't change sides now. */
  onSwitch?: () => void;
  switchLabel: string;
  /**
   * Tabular digits in this line keep it from shifting as the seconds count down.
   */
  next: string;
};

export function WrSplit(props: Props) {
  const { head, labels, pctA, sides, me, defence, onDefence, onSwitch, switchLabel, next } = props;
  const t = useTrivia();
  // Taken from the first share, so that two rounded figures still add up to 100: 13 leaves 87. If
  // nobody picked, it is 0, where the subtraction could claim votes that don't exist. At 50 to 50
  // neither card is marked as leading, because both comparisons are strict.
  const pctB = sides[0].length + sides[1].length ? 100 - pctA : 0;
  return (
    <>
      <RevealHead style={styles.head}>{head}</RevealHead>
      <View style={styles.sides}>
        <SideCard label={labels[0]} pct={pctA} people={sides[0]} me={me} lead={pctA > pctB} />
        <SideCard label={labels[1]} pct={pctB} people={sides[1]} me={me} lead={pctB > pctA} />
      </View>
      {defence && (
        <Press
          onPress={onDefence}
          accessibilityRole="button"
          accessibilityLabel={`${defence.line}. Open the voice room`}
          style={[styles.defence, cardLook(t)]}
        >
          <View aria-hidden style={[styles.play, accentGround(t)]}>
            <GText size={14} color={t.onAccent} allowFontScaling={false}>
              ▶
            </GText>
          </View>
          <View style={styles.words}>
            <GText size={15} lh={20} weight="600" numberOfLines={3}>
              {defence.line}
            </GText>
            <GText aria-hidden size={12.5} color={t.w(0.65)}>
              Out loud, in the voice room
            </GText>
          </View>
          <GText aria-hidden size={15} weight="700" tabular>
            {minuteClock(defence.left)}
          </GText>
        </Press>
      )}
      <View style={styles.foot}>
        <GText size={13} center tabular color={t.w(0.7)}>
          {next}
        </GText>
        {onSwitch && <SecondaryPill label={switchLabel} onPress={onSwitch} />}
      </View>
    </>
  );
}

/**
 * The most faces drawn on one card. The spoken label still names everybody on that side.
 */
const FACES = 8;

type CardProps = { label: string; pct: number; people: Side; me: string | null; lead: boolean };

/**
 * A screen reader gets the whole card as one image with one label, so the texts and faces inside
 * aren't read one by one. The bar is drawn before the row and therefore lies behind it. From six
 * people on, the faces overlap to save width.
 */
function SideCard({ label, pct, people, me, lead }: CardProps) {
  const t = useTrivia();
  // An empty side joins to an empty string, which is falsy and becomes "nobody". The user hears
  // "you" in place of their own name.
  const names = people.map(({ userId, name }) => (userId === me ? 'you' : name)).join(', ') || 'nobody';
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={`${label}, ${pct}%, ${names}`}
      style={[styles.card, { borderColor: lead ? t.acc : t.w(0.12), backgroundColor: t.w(0.04) }]}
    >
      <View style={[styles.bar, { width: `${pct}%`, backgroundColor: lead ? t.soft : t.w(0.07) }]} />
      <View style={styles.row}>
        <GText size={17} lh={22} weight="600" numberOfLines={2} style={styles.words}>
          {label}
        </GText>
        <GText size={30} lh={36} weight="700" tabular maxFontSizeMultiplier={1.2}>
          {pct}%
        </GText>
      </View>
      <Faces people={people.slice(0, FACES)} me={me} w={34} h={38} size={13} overlap={people.length > 5 ? 8 : 0} />
    </View>
  );
}

/**
 * The card clips its content, or the square corners of the bar would stick out past the rounded
 * border. The bar is positioned absolutely, so its width doesn't push the label or the figure.
 */
const styles = StyleSheet.create({
  head: { marginBottom: 14 },
  sides: { gap: 10 },
  card: { minHeight: 116, gap: 10, padding: 16, borderWidth: 1, borderRadius: 22, overflow: 'hidden' },
  bar: { position: 'absolute', left: 0, top: 0, bottom: 0 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  words: { flex: 1, minWidth: 0 },
  defence: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginTop: 14,
    padding: 12,
    paddingRight: 16,
    borderRadius: 22,
  },
  play: { width: 42, height: 42, borderRadius: 21, alignItems: 'center', justifyContent: 'center' },
  foot: { flexGrow: 1, justifyContent: 'flex-end', gap: 10, paddingTop: 16 },
});
