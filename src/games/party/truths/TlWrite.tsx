/*
 * Draws the page where a player types three lines and marks one as the lie. Text and mark belong
 * to the caller: they come in as `lines` and `lie`, and edits go out through `onLine` and `onLie`.
 * Only the focused field is kept here. A handler left out closes its control, so the caller
 * decides what is open by which handlers it passes, while `locked` changes the button's words and
 * shuts it.
 */
import { type ComponentProps, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { Press } from '@/design/motion/Press';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { StartPill } from '@/games/kit/trivia/triviaButtons';
import { cardLook } from '@/games/party/page/cards';
import { Faces } from '@/games/party/page/Faces';
import { PartyField } from '@/games/party/page/PartyField';
import { PlayFrame } from '@/games/party/page/PlayFrame';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { TL_MAX, TL_NUMBERS, type TlNumber } from './tlRules';

type Props = {
  /**
   * The foot is built here from `status` and the button, so a caller can't pass one.
   */
  frame: Omit<ComponentProps<typeof PlayFrame>, 'children' | 'foot'>;
  lines: readonly string[];
  lie: TlNumber | null;
  /** Absent while nothing can be changed. */
  onLine?: (n: TlNumber, text: string) => void;
  /**
   * Left out under the same condition as onLine by the caller, but each is checked separately
   * here: without it the markers are disabled, and the fields don't change.
   */
  onLie?: (n: TlNumber) => void;
  /** The others who have written theirs. */
  done: readonly GamePerson[];
  /**
   * Drawn only when `done` has somebody in it, so its wording for an empty list is never seen.
   */
  doneLine: string;
  me: string | null;
  /** Absent while something is missing. */
  onLock?: () => void;
  /**
   * The button needs both this to be false and `onLock` to be there. With `locked` false and no
   * `onLock` it still says "Lock in", but can't be pressed.
   */
  locked: boolean;
  status: string | null;
};

/**
 * Caps the faces only; `doneLine` speaks for everybody in `done`.
 */
const FACES = 7;

/** A browser's field doesn't grow with its text. Narrow phones have room for some 28 letters in a row. */
const heightOf = (text: string) => 24 + 22 * Math.max(2, Math.ceil(text.length / 28));

const PLACEHOLDERS = { 1: 'Something about you…', 2: 'Another…', 3: 'And one more…' } as const;

export function TlWrite(props: Props) {
  const { frame, lines, lie, onLine, onLie, done, doneLine, me, onLock, locked, status } = props;
  const t = useTrivia();
  // heightOf counts in unscaled text, so its result is multiplied by the user's font scale. An
  // empty line gets two rows, 24 + 22 × 2 = 68; a full 120 characters get five, 24 + 22 × 5 = 134.
  // At a scale of 1.5 these become 102 and 201.
  const { fontScale } = useWindowDimensions();
  // Moving from field 1 to field 2 may report the new focus before the old blur. A blur therefore
  // clears this only if it still names its own field, or it would wipe out the 2 just set.
  const [focused, setFocused] = useState<TlNumber | null>(null);
  const foot = (
    <>
      {status !== null && (
        <GText size={13} center color={t.w(0.75)} aria-live="polite">
          {status}
        </GText>
      )}
      <StartPill label={locked ? 'Locked in' : 'Lock in'} onPress={onLock} disabled={locked || !onLock} />
    </>
  );
  return (
    <PlayFrame {...frame} foot={foot}>
      <GText size={28} lh={34} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
        Your three
      </GText>
      <GText size={14} lh={20} color={t.w(0.7)} style={styles.hint}>
        Tap the one that’s a lie. Only you see it.
      </GText>
      <View accessibilityRole="radiogroup" accessibilityLabel="The lie" style={styles.cards}>
        {TL_NUMBERS.map((n, index) => {
          const isLie = lie === n;
          // The dashed border is for a focused card that isn't the lie; the lie keeps the look
          // that cardLook gives it, focused or not.
          const isFocused = focused === n && !isLie;
          return (
            <Enter key={n} index={index}>
              <View
                style={[styles.card, cardLook(t, isLie), isFocused && { borderColor: t.acc, borderStyle: 'dashed' }]}
              >
                <Press
                  onPress={onLie && (() => onLie(n))}
                  disabled={!onLie}
                  popOn={isLie}
                  hitSlop={10}
                  accessibilityRole="radio"
                  accessibilityLabel={isLie ? `Line ${n}, marked as the lie` : `Mark line ${n} as the lie`}
                  accessibilityState={{ selected: isLie, disabled: !onLie }}
                  aria-checked={isLie}
                  style={[
                    styles.marker,
                    { borderColor: isLie ? t.acc : t.w(0.35), backgroundColor: isLie ? t.acc : undefined },
                  ]}
                >
                  <GText size={13} weight="700" color={t.onAccent} allowFontScaling={false}>
                    {isLie ? 'L' : ' '}
                  </GText>
                </Press>
                <PartyField
                  bare
                  multiline
                  label={`Line ${n}`}
                  value={lines[n - 1] ?? ''}
                  onChangeText={onLine && ((text) => onLine(n, text))}
                  editable={!!onLine}
                  placeholder={PLACEHOLDERS[n]}
                  maxLength={TL_MAX}
                  onFocus={() => setFocused(n)}
                  onBlur={() => setFocused((now) => (now === n ? null : now))}
                  style={[styles.field, { minHeight: heightOf(lines[n - 1] ?? '') * fontScale }]}
                />
              </View>
            </Enter>
          );
        })}
      </View>
      {done.length > 0 && (
        <View style={styles.done}>
          <Faces people={done.slice(0, FACES)} me={me} w={26} h={29} size={11} overlap={7} />
          <GText size={13} color={t.w(0.7)} style={styles.shrink}>
            {doneLine}
          </GText>
        </View>
      )}
    </PlayFrame>
  );
}

const styles = StyleSheet.create({
  hint: { marginTop: 4, marginBottom: 14 },
  cards: { gap: 10 },
  card: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, paddingHorizontal: 14, borderRadius: 20 },
  marker: {
    marginTop: 9, // beside the first line
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  field: { flex: 1 },
  done: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 14 },
  shrink: { flexShrink: 1 },
});
