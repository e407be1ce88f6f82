/*
 * Shows the choices made before a game of hot and cold: who hides and how large the area is.
 * Nothing is kept here. A tap on a tile or a move of the slider goes to the caller, and the page
 * changes only when new props come back. The labels for the area, the place and the people inside
 * are worded by the caller too, so they have to be kept in step with the slider there.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { DEV2_HOTCOLD } from '@/design/tokens/gameColours';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { SectionLabel } from '@/games/kit/trivia/setupHeads';
import { StartPill, TopRow } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { cardLook } from '@/games/party/page/cards';
import { PartyPage } from '@/games/party/page/PartyPage';
import type { SetupProps } from '@/games/sessions/live/gameProps';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { HcHead, hidingLine } from './HcHead';
import { RadiusSlider } from './RadiusSlider';

type Props = SetupProps & {
  me: GamePerson;
  /**
   * True when the user hides, false when someone is drawn at random; there is no third choice.
   */
  meHides: boolean;
  onMeHides: (meHides: boolean) => void;
  /** How large the area is. */
  areaLabel: string;
  /** Where it is. */
  around?: string;
  /** The slider's place, from 0 to 1. */
  radiusFraction: number;
  /**
   * Gets the slider's new place. Unless the caller passes it back as radiusFraction, the slider is
   * drawn with the old one.
   */
  onRadiusFraction: (fraction: number) => void;
  /** Who is inside the area now. */
  inside?: string;
  /**
   * Shown above the start button whatever the state, so it is read before the start.
   */
  consent: string;
  label: string;
  /**
   * Leave it out while the game can't start: the button is then disabled, as it also is while
   * busy.
   */
  onStart?: () => void;
};

/**
 * The props left in `props` are read by name below; they aren't spread onto any component.
 */
export function HcSetup({ me, meHides, onMeHides, areaLabel, around, radiusFraction, inside, ...props }: Props) {
  const t = useTrivia();
  const lines = useRoomyLine();
  const foot = (
    <>
      <GText size={12} lh={17} center color={t.w(0.65)}>
        {props.consent}
      </GText>
      {props.error && <TriviaLine tone="error">{props.error}</TriviaLine>}
      <StartPill label={props.label} onPress={props.onStart} disabled={props.busy || !props.onStart} />
    </>
  );
  // The heading follows the choice at once: "You hide." when the user is picked, and "One of you
  // hides." for random, as no name is known yet. The place and the line on who is inside are left
  // out only when undefined, so an empty text would still take up its row. The ends of the scale
  // are hidden from screen readers, since the slider carries the area as its label.
  return (
    <PartyPage top={<TopRow onBack={props.onBack} where="" />} foot={foot}>
      <HcHead>{hidingLine(meHides ? 'You' : undefined)}</HcHead>
      <SectionLabel label="Who hides" />
      <View accessibilityRole="radiogroup" accessibilityLabel="Who hides" style={styles.tiles}>
        <Tile label="You" said="You hide" picked={meHides} onPress={() => onMeHides(true)}>
          <PlayerHex {...me} me={me.userId} w={44} h={50} size={16} />
        </Tile>
        <Tile label="Random" said="Someone at random hides" picked={!meHides} onPress={() => onMeHides(false)}>
          <View style={[styles.anyone, { borderColor: t.w(0.4) }]}>
            <GText size={18} color={t.w(0.8)}>
              ?
            </GText>
          </View>
        </Tile>
      </View>
      <SectionLabel label="Play area" />
      <View style={[styles.card, cardLook(t)]}>
        <View style={styles.ends}>
          <GText size={16} weight="600">
            {areaLabel}
          </GText>
          {around !== undefined && (
            <GText size={13} color={t.w(0.65)} numberOfLines={lines} style={styles.around}>
              {around}
            </GText>
          )}
        </View>
        <RadiusSlider fraction={radiusFraction} label={areaLabel} onChange={props.onRadiusFraction} />
        <View style={styles.ends} aria-hidden>
          {['100 m', '1 km'].map((end) => (
            <GText key={end} size={12} color={t.w(0.6)}>
              {end}
            </GText>
          ))}
        </View>
      </View>
      {inside !== undefined && (
        <View style={styles.inside}>
          <View style={styles.dot} />
          <GText size={13} lh={18} color={t.w(0.75)} style={styles.around}>
            {inside}
          </GText>
        </View>
      )}
    </PartyPage>
  );
}

/**
 * `label` is what the tile shows and `said` what a screen reader reads instead, because "You" or
 * "Random" alone wouldn't tell what is chosen.
 */
type TileProps = { label: string; said: string; picked: boolean; onPress: () => void; children: ReactNode };

/**
 * One choice of the radio group. It doesn't toggle: each tile reports its own fixed value, so
 * tapping the picked one again changes nothing.
 */
function Tile({ label, said, picked, onPress, children }: TileProps) {
  const t = useTrivia();
  // Later styles win, so the edge comes after cardLook and keeps the border at 1.5 whether the
  // tile is picked or not. The two tiles therefore stay the same size when the choice moves.
  return (
    <Press
      onPress={onPress}
      popOn={picked}
      accessibilityRole="radio"
      accessibilityLabel={said}
      accessibilityState={{ selected: picked }}
      aria-checked={picked}
      style={[styles.tile, cardLook(t, picked), styles.edge]}
    >
      {children}
      <GText size={14} weight={picked ? '600' : '400'}>
        {label}
      </GText>
    </Press>
  );
}

/**
 * `anyone` is a circle, its radius of 25 being half of 50, and as high as the hexagon in the other
 * tile, so the labels below them line up.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', gap: 10 },
  tile: { flex: 1, alignItems: 'center', gap: 8, paddingVertical: 14, borderRadius: 20 },
  edge: { borderWidth: 1.5 },
  anyone: {
    width: 50,
    height: 50,
    borderRadius: 25,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    alignItems: 'center',
    justifyContent: 'center',
  },
  card: { paddingVertical: 14, paddingHorizontal: 16, borderRadius: 20 },
  ends: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', gap: 12 },
  around: { flexShrink: 1, minWidth: 0 },
  inside: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 12, marginHorizontal: 2 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: DEV2_HOTCOLD.inside },
});
