/*
 * Dresses the shared round and pill buttons in the colours of the current trivia theme. Each
 * component reads the theme with useTrivia, builds a look from it and hands that to the shared
 * button, together with the caller's own props. The two accent pills take their ground from
 * accentGround, so a change there reaches both.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { rgba } from '@/design/tokens/dev2Shades';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { edged } from '@/ui/dev2/buttonLook';
import { PillButton } from '@/ui/parts/PillButton';
import { RoundButton as Round } from '@/ui/parts/RoundButton';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import { pillText } from '../look/pillText';
import type { TriviaTheme } from '../look/triviaTheme';
import { Sign } from './Sign';

/** What the accent looks like on buttons and badges. */
export const accentGround = ({ acc, btn }: TriviaTheme): ViewStyle => ({
  backgroundColor: acc,
  ...backgroundImage(btn),
});

type RoundProps = {
  /** A character, as "‹". */
  glyph: string;
  label: string;
  onPress?: () => void;
  size?: number;
  glyphSize?: number;
  /** A thin ring. */
  edge?: boolean;
  disabled?: boolean;
};

/**
 * Whatever is not named here, so onPress and disabled, travels on in press to the shared button.
 * The glyph is only drawn; label is what names the button.
 */
export function RoundButton({ glyph, label, size = 40, glyphSize = 18, edge = false, ...press }: RoundProps) {
  const { w, ink } = useTrivia();
  // Both cases have the same w(0.08) ground; edge only adds a second, slightly stronger shade for
  // the ring.
  const box = edge ? edged(w(0.08), w(0.12)) : { backgroundColor: w(0.08) };
  return (
    <Round look={{ size, box, ink, reach: 48 }} label={label} {...press}>
      <Sign glyph={glyph} size={glyphSize} color={ink} />
    </Round>
  );
}

type TopRowProps = {
  onBack: () => void;
  /** The room's name. */
  where: string;
  edge?: boolean;
};

export function TopRow({ onBack, where, edge }: TopRowProps) {
  // The name may take as many lines as this hook allows. Its style can also shrink below its
  // natural width, so a long name gives way instead of pushing the back button out of the row.
  const lines = useRoomyLine();
  return (
    <View style={styles.top}>
      <RoundButton glyph="‹" label="Back" onPress={onBack} edge={edge} />
      <GText size={13} color={useTrivia().accT} numberOfLines={lines} style={styles.where}>
        {where}
      </GText>
    </View>
  );
}

/**
 * The pills spread the caller's props after their own look, so a look passed in would replace the
 * themed one. Leaving it out of the type rules that out.
 */
type PillProps = Omit<ComponentProps<typeof PillButton>, 'look'>;

export function SecondaryPill(button: PillProps) {
  const { w, ink } = useTrivia();
  return <PillButton look={{ box: edged(w(0.08), w(0.14)), text: pillText(15), ink }} {...button} />;
}

export function AccentPill(button: PillProps) {
  const t = useTrivia();
  const box = [{ minHeight: 56 }, accentGround(t)];
  return <PillButton look={{ box, text: pillText(16, '700'), ink: t.onAccent }} {...button} />;
}

/** Starts what a setup screen has put together, or with another sign does what was prepared. */
export function StartPill({ glyph = '→', ...button }: PillProps & { glyph?: string }) {
  const t = useTrivia();
  const shadow = { boxShadow: `inset 0px 1px 0px ${t.w(0.5)}, 0px 8px 20px ${rgba(t.shade, 0.25)}` };
  // The props are spread last here too, so a caller's own trailing would take the place of the
  // arrow. The arrow has the pill's colours the other way round: onAccent as its ground and the
  // accent for the sign.
  return (
    <PillButton
      look={{ box: [styles.start, accentGround(t), shadow], text: pillText(16, '700'), ink: t.onAccent, apart: true }}
      trailing={
        <View style={[styles.arrow, { backgroundColor: t.onAccent }]}>
          <Sign glyph={glyph} size={18} color={t.acc} />
        </View>
      }
      {...button}
    />
  );
}

/**
 * The arrow is a circle, 44 across with a radius of 22. In a pill 58 high that leaves 7 above and
 * below it, close to the 8 kept on its right.
 */
const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  where: { flexShrink: 1, minWidth: 0 },
  start: { minHeight: 58, paddingLeft: 26, paddingRight: 8 },
  arrow: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
});
