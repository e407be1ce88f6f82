/*
 * Lays out the screen of a running game from ready-made texts, nodes and callbacks, and holds no
 * state of its own. What the user may do is told by which callbacks are given: a missing one hides
 * its button, disables it or leaves the switch without a handler. Several places are shared by two
 * things that take turns, such as the chip and the turn line, or the caption and the count of
 * walls. Their rows have a minimum height, so that the board between them doesn't jump when one
 * replaces the other.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { DEV2_BLOCKADE } from '@/design/tokens/gameColours';
import { rgba } from '@/design/tokens/dev2Shades';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { useLargeText } from '@/games/kit/look/useLargeText';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { RoundButton, StartPill } from '@/games/kit/trivia/triviaButtons';
import { TriviaPage } from '@/games/kit/trivia/TriviaFrame';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { ownColours } from '@/platform/screen/ownColours';
import { BkSwitch } from './bkSwitch';

/** A step, or a wall. */
export type BkMode = 'move' | 'wall';

/**
 * The callbacks without a note are required, yet onRotate can be reached only while `proposing` is
 * true.
 */
type Props = {
  me: string | null;
  /**
   * Null leaves out the rival's pill, and then rivalLine isn't shown either.
   */
  rival: GamePerson | null;
  /** How the rival stands, without the name. */
  rivalLine: string;
  /**
   * Read out when it changes, as it stands in a live region.
   */
  title: string;
  /**
   * Gives way to the chip while there is one, so an error put here needs `chip` to be null.
   */
  sub: string;
  /** What is left of the turn, where `sub` doesn't tell. */
  clock: string | null;
  /** What the proposed wall would do. */
  chip: { ok: boolean; label: string } | null;
  /**
   * Stands in for the row of walls left while it has text; null and an empty string both bring
   * that row back.
   */
  caption: string | null;
  board: ReactNode;
  /**
   * Shown twice: as bars under the board and as the number in the label of the wall tab.
   */
  wallsLeft: number;
  wallsEach: number;
  mode: BkMode;
  /** Absent while it isn't the user's turn. */
  onMode?: (mode: BkMode) => void;
  /**
   * Shows the buttons to turn and drop a wall. Whether it may be dropped is a separate matter,
   * told by onDrop.
   */
  proposing: boolean;
  onRotate: () => void;
  /** Absent where the wall can't lie. */
  onDrop?: () => void;
  /** Absent when the user can't leave. */
  onClose?: () => void;
  /** For those who watch. */
  onBack?: () => void;
  right: ReactNode;
  strip: ReactNode;
};

/** The screen of a running game. */
export function BkPlay(props: Props) {
  // onClose is tried before onBack, so with both given the user sees the button to leave. With
  // neither, an empty box of the same size keeps the row's right side in its place.
  const { me, rival, rivalLine, title, sub, clock, chip, caption, board, wallsLeft, mode, onMode, right, strip } =
    props;
  const t = useTrivia();
  // With large text the page scrolls instead of squeezing the board, and the rival's hexagon is
  // dropped to leave room for the name.
  const isLarge = useLargeText();
  return (
    <TriviaPage scroll={isLarge} bottom={16}>
      <View style={styles.top}>
        {props.onClose ? (
          <RoundButton glyph="✕" label="Leave the game" size={36} glyphSize={15} edge onPress={props.onClose} />
        ) : props.onBack ? (
          <RoundButton glyph="‹" label="Back" size={36} edge onPress={props.onBack} />
        ) : (
          <View style={styles.noClose} />
        )}
        <View style={styles.right}>
          <View style={styles.whole}>{right}</View>
          {rival && (
            <View style={[styles.rival, { backgroundColor: t.w(0.08) }]}>
              {!isLarge && <PlayerHex {...rival} me={me} w={22} h={25} size={10} />}
              <GText size={12} numberOfLines={1} style={styles.shrink}>
                {rival.name}
              </GText>
              <GText size={12} tabular numberOfLines={1} style={styles.whole}>
                {rivalLine}
              </GText>
            </View>
          )}
        </View>
      </View>
      {strip}
      <View style={styles.head}>
        <GText
          size={24}
          lh={30}
          weight="700"
          accessibilityRole="header"
          aria-live="polite"
          maxFontSizeMultiplier={1.25}
        >
          {title}
        </GText>
        <View style={styles.line}>
          {chip ? <Chip {...chip} /> : <TurnLine>{sub}</TurnLine>}
          {clock !== null && (
            <GText size={14} lh={20} tabular color={t.w(0.7)} role="group" accessibilityLabel={`${clock} left`}>
              {clock}
            </GText>
          )}
        </View>
      </View>
      {board}
      <View style={styles.under}>
        {caption ? (
          <GText size={12} center color={t.w(0.6)}>
            {caption}
          </GText>
        ) : (
          <WallsLeft left={wallsLeft} each={props.wallsEach} />
        )}
      </View>
      <View style={styles.foot}>
        {props.proposing && (
          <View style={styles.drop}>
            <RoundButton glyph="⟳" label="Turn the wall" size={58} glyphSize={22} edge onPress={props.onRotate} />
            <StartPill
              label="Drop wall"
              glyph="✓"
              disabled={!props.onDrop}
              onPress={props.onDrop}
              style={styles.fill}
            />
          </View>
        )}
        <BkSwitch
          items={[
            { key: 'move', label: 'Move' },
            { key: 'wall', label: `Place wall · ${wallsLeft}` },
          ]}
          value={mode}
          onChange={onMode}
        />
      </View>
    </TriviaPage>
  );
}

/**
 * Takes all the width that is free, which pushes the clock to the end of the line.
 */
function TurnLine({ children }: { children: string }) {
  return (
    <GText size={14} lh={20} color={useTrivia().w(0.7)} style={styles.fill}>
      {children}
    </GText>
  );
}

/**
 * Tells whether the proposed wall may lie there, in words as well as in colour. It is a live
 * region of its own, so a new verdict is read out while the clock beside it, which changes all the
 * time, stays outside.
 */
function Chip({ ok, label }: { ok: boolean; label: string }) {
  const t = useTrivia();
  const lines = useLargeText() ? 4 : 2; // there the page scrolls
  const { allowed } = DEV2_BLOCKADE;
  // The colours for a refusal come from the theme, those for a permission from the game's own
  // tokens.
  const look = ok ? allowed : { wash: rgba(t.wrongWash, 0.16), ink: t.wrong };
  return (
    <View aria-live="polite" style={styles.chip}>
      <View style={[styles.badge, { backgroundColor: look.wash }]}>
        <GText size={12} weight="700" color={look.ink}>
          {ok ? 'Allowed' : 'Not here'}
        </GText>
      </View>
      <GText size={13} numberOfLines={lines} style={styles.shrink}>
        {label}
      </GText>
    </View>
  );
}

/**
 * One image to a screen reader, so the bars aren't visited one by one. With 7 of 10 left, bars 0
 * to 6 have the accent and the last three are pale.
 */
function WallsLeft({ left, each }: { left: number; each: number }) {
  const t = useTrivia();
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={`${left} of ${each} walls left`}
      style={styles.walls}
    >
      <GText size={12} color={t.w(0.6)}>
        Your walls
      </GText>
      <View style={[styles.bars, ownColours]}>
        {Array.from({ length: each }, (_, at) => (
          <View key={at} style={[styles.bar, { backgroundColor: at < left ? t.acc : t.w(0.16) }]} />
        ))}
      </View>
    </View>
  );
}

/**
 * The foot's automatic top margin pushes it to the bottom of the page when there is height to
 * spare. `shrink` needs its minWidth of 0 on the web, where a flex item otherwise won't get
 * narrower than its text.
 */
const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
  noClose: { width: 36, height: 36 },
  right: {
    flexDirection: 'row',
    flexWrap: 'wrap', // a long name has a row of its own
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 8,
    flexShrink: 1,
  },
  rival: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    maxWidth: '100%',
    paddingVertical: 5,
    paddingLeft: 6,
    paddingRight: 12,
    borderRadius: 999,
  },
  shrink: { flexShrink: 1, minWidth: 0 },
  whole: { flexShrink: 0 },
  head: { gap: 4, marginTop: 12, marginBottom: 12 },
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: 8, minHeight: 40 }, // the board stays where it is
  chip: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  badge: { paddingHorizontal: 10, paddingVertical: 4, borderRadius: 999, flexShrink: 0 },
  under: { minHeight: 18, justifyContent: 'center', marginTop: 12 },
  walls: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 10 },
  bars: { flexDirection: 'row', gap: 5 },
  bar: { width: 5, height: 16, borderRadius: 2 },
  foot: { gap: 10, marginTop: 'auto', paddingTop: 12 },
  drop: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  fill: { flex: 1 },
});
