/*
 * Lays out the page of somebody who guesses: who is drawing, the hidden word, the drawing, the
 * latest guesses, and at the bottom either the field or a closing text. The guess itself lives
 * with the caller: each change goes out through onGuess and comes back as guess. Board gets no
 * onStroke, which leaves its gesture off, and it follows the stroke store by itself, so new lines
 * don't render this page again. Mask and Bubble only turn their props into views.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { DEV2_DRAW } from '@/design/tokens/gameColours';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { useLargeText } from '@/games/kit/look/useLargeText';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { RoundButton } from '@/games/kit/trivia/triviaButtons';
import { PartyField } from '@/games/party/page/PartyField';
import type { Leaving } from '@/games/party/page/useWayOut';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { keepFocus } from '@/platform/keys/keyboard';
import { Board, type Strokes } from './Board';
import { DgPage } from './DgPage';
import { DG_GUESS_MAX, type DgSlot } from './dgRules';
import type { DgFeedLine } from './feedLines';

type Props = Leaving & {
  drawer: GamePerson;
  me: string | null;
  clock: string;
  /**
   * When empty, the mask is left out altogether.
   */
  slots: readonly DgSlot[];
  strokes: Strokes;
  /**
   * The newest has to come last, as only the last five are shown. A line must keep its key, or its
   * bubble would be mounted anew inside Enter.
   */
  feed: readonly DgFeedLine[];
  guess: string;
  onGuess: (guess: string) => void;
  /** Absent when the user can't guess now. */
  onSend?: () => void;
  /**
   * Holds back the round button only. The field stays open and the keyboard's send key calls
   * onSend directly, so the caller also gets calls while a guess is on its way or blank.
   */
  sending: boolean;
  /** Stands in place of the field. */
  done: string | null;
  right: ReactNode;
  strip: ReactNode;
};

/**
 * Any done but null takes the field away, even while onSend is there.
 */
export function DgGuess({ drawer, me, slots, strokes, feed, done, guess, onGuess, onSend, sending, ...page }: Props) {
  const t = useTrivia();
  // With large text the hexagon is left out, which leaves its width to the name.
  const isLarge = useLargeText();
  const head = (
    <>
      {!isLarge && <PlayerHex {...drawer} me={me} w={32} h={36} size={13} />}
      <GText size={15} lh={19} weight="600" numberOfLines={2} style={styles.shrink}>
        {drawer.name} is drawing
      </GText>
    </>
  );
  return (
    <DgPage head={head} {...page}>
      {slots.length > 0 && <Mask slots={slots} />}
      {/* Above a keyboard it gives way, so that word and field stay in sight. */}
      <Board strokes={strokes} height={300} least={96} label={`${drawer.name}'s drawing`} />
      <View aria-live="polite" style={styles.feed}>
        {feed.slice(-5).map((line) => (
          <Enter key={line.key}>
            <Bubble {...line} />
          </Enter>
        ))}
      </View>
      {done !== null ? (
        <View style={styles.done}>
          <GText size={16} weight="700" center color={t.rightT} aria-live="polite">
            {done}
          </GText>
        </View>
      ) : (
        <View {...keepFocus} style={styles.row}>
          <PartyField
            label="Your guess"
            placeholder="Your guess…"
            value={guess}
            onChangeText={onGuess}
            maxLength={DG_GUESS_MAX}
            autoCorrect={false}
            autoCapitalize="none"
            returnKeyType="send"
            submitBehavior="submit"
            onSubmitEditing={onSend}
            // Also while a guess is on its way, or the keyboard would go.
            editable={!!onSend}
            style={styles.grow}
          />
          <RoundButton
            glyph="↑"
            label="Send your guess"
            size={48}
            edge
            onPress={onSend}
            disabled={!onSend || sending || guess.trim() === ''}
          />
        </View>
      )}
    </DgPage>
  );
}

/** The word with its letters hidden. */
function Mask({ slots }: { slots: readonly DgSlot[] }) {
  const { w } = useTrivia();
  // Gaps are drawn but not counted: three letters, a gap and four letters are read out as "7
  // letters". A letter that is already shown still counts.
  const letters = slots.filter(({ kind }) => kind === 'letter').length;
  return (
    <View accessible role="group" accessibilityLabel={`${letters} letters`} style={styles.mask}>
      {slots.map((slot, index) =>
        slot.kind === 'gap' ? (
          <View key={index} style={styles.gap} />
        ) : (
          <View key={index} style={[styles.letter, { borderColor: w(0.5) }]}>
            <GText size={18} lh={24} weight="700" center allowFontScaling={false}>
              {slot.shown ?? ' '}
            </GText>
          </View>
        ),
      )}
    </View>
  );
}

function Bubble({ who, text, state }: DgFeedLine) {
  const t = useTrivia();
  // Every state but 'wrong' is looked up by its own name, so a new one needs an entry with wash
  // and rule in DEV2_DRAW.
  const look = state === 'wrong' ? { wash: t.w(0.06), rule: t.w(0.1) } : DEV2_DRAW[state];
  return (
    <View style={[styles.bubble, { backgroundColor: look.wash, borderColor: look.rule }]}>
      <GText size={14} lh={19} weight={state === 'right' ? '700' : '400'} numberOfLines={state === 'wrong' ? 2 : 1}>
        {who !== null && state !== 'right' && <GText size={14} lh={19} color={t.w(0.6)}>{`${who} `}</GText>}
        {text}
        {state === 'close' && (
          <>
            {text ? ' · ' : '· '}
            <GText size={14} lh={19} weight="700">
              so close
            </GText>
          </>
        )}
      </GText>
    </View>
  );
}

/**
 * When height runs short, Board shrinks long before the feed does, with a flexShrink of 1,000
 * against 1, down to its least of 96. The feed sits at its lower end and hides what overflows, so
 * the oldest bubbles go first. The closing text is at least 48 high, as the send button is, so the
 * page hardly moves when it replaces the field.
 */
const styles = StyleSheet.create({
  grow: { flex: 1, minWidth: 0 },
  shrink: { flexShrink: 1, minWidth: 0 },
  mask: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 5 },
  letter: { width: 18, borderBottomWidth: 2 },
  gap: { width: 10 },
  feed: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 32,
    minHeight: 0,
    gap: 6,
    justifyContent: 'flex-end',
    alignItems: 'flex-start',
    overflow: 'hidden',
  },
  bubble: { paddingHorizontal: 12, paddingVertical: 5, borderRadius: 14, borderWidth: 1 },
  done: { minHeight: 48, justifyContent: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
});
