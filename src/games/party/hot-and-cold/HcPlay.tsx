/*
 * Draws the two sides of a running hunt: the seeker's page with heat, gauge and ping button, and
 * the hider's page with the claims to answer. Both put their content in the same play frame and
 * set its glow and foot themselves. Distances, words and handlers arrive ready made, so what is
 * decided here is only how they look. The main switch is whether a seeker is burning close, which
 * on the seeker's page swaps the gauge and the ping for the button that claims a find.
 */
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { DEV2_HOTCOLD } from '@/design/tokens/gameColours';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { useSpoken } from '@/games/kit/look/useSpoken';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { SecondaryPill } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { cardLook } from '@/games/party/page/cards';
import { PlayFrame } from '@/games/party/page/PlayFrame';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { FoundPill } from './hcButtons';
import { Gauge, Heat, HeatGlow, Stat } from './Heat';
import { HC_BURNING_M } from './hotColdRules';

/**
 * The caller may set anything on the frame but these four, which each page fills in itself.
 */
type Frame = Omit<ComponentProps<typeof PlayFrame>, 'behind' | 'foot' | 'children' | 'pill'>;

function Who({ person, me, children }: { person: GamePerson; me: string | null; children: ReactNode }) {
  return (
    <View style={styles.who}>
      <PlayerHex {...person} me={me} w={30} h={34} size={12} />
      <GText size={14} lh={19} color={useTrivia().w(0.75)} style={styles.words}>
        {children}
      </GText>
    </View>
  );
}

/**
 * A component of its own because useSpoken is a hook: it can't be called inside the loop over the
 * claims, whose number changes. Each claim thus speaks its own sentence.
 */
function Claimed({ person, me }: { person: GamePerson; me: string }) {
  const words = `${person.name} says they found you`;
  useSpoken(words);
  return (
    <Who person={person} me={me}>
      {words}
    </Who>
  );
}

type SeekProps = {
  frame: Frame;
  hider: GamePerson;
  me: string | null;
  /**
   * Null while there is no distance to show.
   */
  metres: number | null;
  burning: boolean;
  word: string | null;
  tone: 'cold' | 'warm' | 'plain';
  heat: number | null;
  age: string | null;
  last30: string;
  closest: string;
  pingLabel: string;
  /**
   * Left out when no ping may be sent now; the pill stays, but disabled.
   */
  onPing?: () => void;
  /**
   * Needed for the claim button: with null the foot keeps the ping pill, even while burning.
   */
  found: { label: string; /** For the hider's yes. */ waiting: boolean; onPress?: () => void } | null;
  line: string | null;
  error: string | null;
};

export function HcSeek({ frame, hider, me, metres, burning, word, tone, line, error, found, ...props }: SeekProps) {
  const { light, ink, w } = useTrivia();
  // In the light look every tone gets the ink colour. Otherwise cold and warm have their own, and
  // plain passes none on.
  const colour = light ? ink : { cold: DEV2_HOTCOLD.cold, warm: DEV2_HOTCOLD.warmText, plain: undefined }[tone];
  // An error comes above the plain line, and both can show at once. Below them stands one button:
  // the claim while burning, or else the ping. Once the claim is sent, `waiting` disables the
  // button and changes the words below it, which are announced politely.
  const foot = (
    <>
      {error && <TriviaLine tone="error">{error}</TriviaLine>}
      {line && <TriviaLine>{line}</TriviaLine>}
      {burning && found ? (
        <>
          <FoundPill hot label={found.label} onPress={found.onPress} disabled={found.waiting} />
          <GText size={13} center color={w(0.75)} aria-live="polite">
            {found.waiting ? `Waiting for ${hider.name} to say yes` : `${hider.name} confirms on their phone`}
          </GText>
        </>
      ) : (
        <SecondaryPill label={props.pingLabel} onPress={props.onPing} disabled={!props.onPing} />
      )}
    </>
  );
  // Burning wins over the tone. Of the rest only "cold" glows cold, so a plain tone, with no trend
  // yet, glows warm like a warm one.
  return (
    <PlayFrame
      {...frame}
      pill
      behind={<HeatGlow tone={burning ? 'hot' : tone === 'cold' ? 'cold' : 'warm'} />}
      foot={foot}
    >
      {!burning && (
        <Who person={hider} me={me}>
          {hider.name} is hiding somewhere close
        </Who>
      )}
      <Heat metres={metres} word={word} wordColour={colour} note={props.age} burning={burning} />
      {burning ? (
        <GText size={16} lh={22} center style={styles.here}>
          {hider.name} is right here. Look up, then tap when you see them.
        </GText>
      ) : (
        <>
          <Gauge heat={props.heat} />
          <View style={styles.stats}>
            <Stat label="Last 30 s" value={props.last30} />
            <Stat label="Closest seeker" value={props.closest} />
          </View>
        </>
      )}
    </PlayFrame>
  );
}

type HidingProps = {
  frame: Frame;
  me: GamePerson;
  /** How far the closest seeker is, in whole metres. */
  closest: number | null;
  closestLine: string;
  pings: string;
  looking: string;
  /**
   * Null empties the strip but leaves it in place. It keeps its height, so nothing below jumps,
   * and being a live region that is already there it can announce the next toast.
   */
  toast: string | null;
  /**
   * The seat is the key of the card, so it may come only once.
   */
  claims: readonly { seat: number; person: GamePerson; onYes: () => void; onNo: () => void }[];
  busy: boolean;
  error: string | null;
};

export function HcHiding({ frame, me, closest, closestLine, claims, busy, error, ...props }: HidingProps) {
  const t = useTrivia();
  // Null has to be ruled out first, since in a comparison it would count as 0 metres and so as
  // very near.
  const burning = closest !== null && closest <= HC_BURNING_M;
  // With no error and no claim this is false, and the frame gets no foot. Every claim has its own
  // card, but `busy` disables the answers on all of them, so a second answer waits until the first
  // is done.
  const foot = (error || claims.length > 0) && (
    <>
      {error && <TriviaLine tone="error">{error}</TriviaLine>}
      {claims.map(({ seat, person, onYes, onNo }) => (
        <View key={seat} style={[styles.claim, cardLook(t), { backgroundColor: t.page }]}>
          <Claimed person={person} me={me.userId} />
          <View style={styles.answers}>
            <FoundPill label="Yes" onPress={onYes} disabled={busy} style={styles.answer} />
            <SecondaryPill label="Not yet" onPress={onNo} disabled={busy} style={[styles.answer, styles.tall]} />
          </View>
        </View>
      ))}
    </>
  );
  return (
    <PlayFrame {...frame} pill behind={<HeatGlow tone={burning ? 'hot' : 'warm'} />} foot={foot}>
      <Who person={me} me={me.userId}>
        {"You're hiding. Seekers only see how far."}
      </Who>
      <Heat metres={closest} word={closestLine} burning={burning} />
      <View style={styles.stats}>
        <Stat label="Pings" value={props.pings} />
        <Stat label="Still looking" value={props.looking} />
      </View>
      <View aria-live="assertive" style={styles.toast}>
        {props.toast && (
          <GText size={15} weight="600" center color={t.light ? t.ink : DEV2_HOTCOLD.warmText}>
            {props.toast}
          </GText>
        )}
      </View>
    </PlayFrame>
  );
}

/**
 * The two answers share the width of the card equally through `answer`.
 */
const styles = StyleSheet.create({
  who: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 10 },
  words: { flexShrink: 1, minWidth: 0 },
  here: { marginTop: 24 },
  stats: { flexDirection: 'row', gap: 10, marginTop: 16 },
  toast: { minHeight: 24, marginTop: 12 },
  claim: { gap: 12, padding: 14, borderRadius: 22 },
  answers: { flexDirection: 'row', gap: 10 },
  answer: { flex: 1 },
  tall: { minHeight: 58 },
});
