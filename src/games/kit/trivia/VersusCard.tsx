/*
 * Sets two players side by side with a VS badge between them. VersusCard picks the colours, ring
 * and glow for each place, and Side draws either of them from those, so the two differ only in
 * what they are handed. The badge stands between two strokes that fade away from it.
 */
import { StyleSheet, View } from 'react-native';
import { DEV2_PLUM } from '@/design/tokens/dev2Colours';
import { rgba } from '@/design/tokens/dev2Shades';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { GameHex } from '../look/GameHex';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import type { HexColours } from '../look/triviaTheme';
import { Glass } from './Glass';
import { accentGround } from './triviaButtons';

/**
 * `letter` is given and not taken from `name`, so a side can be called "You" and still show the N
 * of Noor. Without `line` nothing is drawn under the name.
 */
type VersusSide = { name: string; letter: string; line?: string };

/** The two of a couple before they play. */
export function VersusCard({ me, partner }: { me: VersusSide; partner: VersusSide }) {
  const t = useTrivia();
  return (
    <Glass drop style={styles.card}>
      <Side {...me} colours={t.you} ring={t.acc} glow={rgba(DEV2_PLUM.base, 0.35)} />
      <View style={styles.mark}>
        <Stroke way="to bottom" />
        <View style={[styles.badge, accentGround(t)]}>
          <GText size={13} lh={16} ls={0.5} weight="700" color={t.onAccent} allowFontScaling={false}>
            VS
          </GText>
        </View>
        <Stroke way="to top" />
      </View>
      <Side {...partner} colours={t.partner} ring={t.partner.fg} glow={rgba(t.acc, 0.3)} />
    </Glass>
  );
}

/** Grows stronger towards the badge. */
function Stroke({ way }: { way: 'to bottom' | 'to top' }) {
  // The stroke above runs "to bottom" and the one below "to top", both from w(0) to w(0.3), so
  // their strong ends meet at the badge. Swapping the two would turn the fade round.
  const { w } = useTrivia();
  return <View style={[styles.stroke, backgroundImage(`linear-gradient(${way}, ${w(0)}, ${w(0.3)})`)]} />;
}

type SideProps = VersusSide & { colours: HexColours; ring: string; glow: string };

/**
 * The glow comes before the hexagon, which is therefore painted over it. The whole face is hidden
 * from screen readers, which get the name and the line as text.
 */
function Side({ name, letter, line, colours, ring, glow }: SideProps) {
  const { shade, w } = useTrivia();
  const lines = useRoomyLine();
  return (
    <View style={styles.side}>
      <View aria-hidden style={styles.face}>
        <View
          style={[
            styles.glow,
            backgroundImage(`radial-gradient(circle closest-side at 50% 50%, ${glow}, ${rgba(shade, 0)} 65%)`),
          ]}
        />
        <GameHex w={76} h={86} inner={{ w: 70, h: 79 }} {...colours} ring={ring} letter={letter} size={27} />
      </View>
      <GText size={14} weight="600" center numberOfLines={lines}>
        {name}
      </GText>
      {line ? (
        <GText size={11.5} center color={w(0.55)} numberOfLines={lines}>
          {line}
        </GText>
      ) : null}
    </View>
  );
}

/**
 * Some sizes hang together. `mark` is as high as `face`, 86, which centres the badge on the
 * hexagons and not on the names. `glow` is 120 square and centred on the 76 by 86 face: (76 - 120)
 * / 2 = -22 and (86 - 120) / 2 = -17. A change to the hexagon has to be carried into all three.
 */
const styles = StyleSheet.create({
  card: { flexDirection: 'row', justifyContent: 'center', gap: 14, padding: 20 },
  mark: { height: 86, alignItems: 'center', justifyContent: 'center', gap: 6 }, // beside the hexagons
  stroke: { width: 1, height: 16 },
  badge: { paddingHorizontal: 10, paddingVertical: 6, borderRadius: 999 },
  side: { flexShrink: 1, minWidth: 84, alignItems: 'center', gap: 2 },
  face: { width: 76, height: 86, marginBottom: 8 },
  glow: { position: 'absolute', left: -22, top: -17, width: 120, height: 120 },
});
