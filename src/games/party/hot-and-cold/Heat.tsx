/*
 * Draws the parts of a play screen that say how near the hider is. Heat shows the distance on a
 * round disc that shrinks on low windows, HeatGlow colours the page behind it, Gauge marks a place
 * on a bar from cold to hot, and Stat is a small box with a label and a value. They fetch nothing:
 * the screen passes in the numbers and words, and the text colours come from useTrivia. A distance
 * or heat of null means not known yet and is drawn differently from zero.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { rgba } from '@/design/tokens/dev2Shades';
import { DEV2_HOTCOLD } from '@/design/tokens/gameColours';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { from0To1, within } from '@/within';

const { cold, warm, hot, hotInk, onHot } = DEV2_HOTCOLD;
/**
 * The disc's full diameter. The insets, number sizes and top margin are drawn up for this size and
 * shrink with it through `share`.
 */
const SIZE = 300;
/** What a play screen needs besides the disc. */
const REST = 400;

/** Lights the whole page from behind. */
export function HeatGlow({ tone }: { tone: 'cold' | 'warm' | 'hot' }) {
  // The keys are the tone names themselves, so a new tone needs a colour under the same name here.
  const colour = { cold, warm, hot }[tone];
  // Fades to the same colour at zero opacity, so that the edge keeps its hue while it thins out.
  const light = `radial-gradient(75% 55% at 50% 42%, ${rgba(colour, tone === 'hot' ? 0.5 : 0.35)}, ${rgba(colour, 0)})`;
  // Fills whatever parent it is put in. `still` lets touches through to what lies beneath, and
  // aria-hidden keeps this mere decoration from being read out.
  return <View aria-hidden style={[StyleSheet.absoluteFill, styles.still, backgroundImage(light)]} />;
}

type Props = {
  /** Whole metres. */
  metres: number | null;
  /**
   * Null leaves the line out, as it does for the note.
   */
  word: string | null;
  /**
   * Has no effect while burning, where the ink that suits the hot disc goes first.
   */
  wordColour?: string;
  note?: string | null;
  /**
   * Switches colour, ring width, insets, font weight and ink together, so the disc never mixes
   * both looks.
   */
  burning: boolean;
};

/** How far it is, on a disc that glows. */
export function Heat({ metres, word, wordColour, note = null, burning }: Props) {
  const { light, ink, w } = useTrivia();
  const { height } = useWindowDimensions();
  // A window 640 high leaves 240 for the disc. Its share is then 0.8, and the 54 point number
  // becomes 43.
  const size = within(height - REST, 190, SIZE);
  const share = size / SIZE;
  const colour = burning ? hot : warm;
  // The step from one ring to the next: the outer ring lies at 0, the second at one inset, the
  // filled middle at two. The word's maxWidth counts on this: at full size 300 - 4 * 36 - 8 = 148,
  // just inside the middle's 156.
  const inset = burning ? 30 : 36;
  const fill = burning
    ? `radial-gradient(circle at 50% 50%, ${hot}, ${rgba(hot, 0.25)} 75%)`
    : `radial-gradient(circle at 50% 50%, ${rgba(warm, 0.55)}, ${rgba(warm, 0.12)} 70%)`;
  // Undefined when not burning, so that each text below falls back to its own colour through `??`.
  const onDisc = burning ? (light ? hotInk : onHot) : undefined;
  const ring = (step: number, opacity: number) => ({
    inset: inset * step * share,
    borderWidth: burning ? 2 : 1,
    borderColor: rgba(colour, opacity),
  });
  // The whole disc is read as one sentence, such as "184 metres, Colder". The distance becomes a
  // string before the filter runs, so 0 metres isn't dropped with the empty parts.
  const said = [metres === null ? 'No distance yet' : `${metres} metres`, word, note].filter(Boolean).join(', ');
  return (
    <View
      accessible
      accessibilityLabel={said}
      aria-live="polite"
      role="img"
      style={[styles.disc, { width: size, height: size, marginTop: (burning ? 70 : 34) * share ** 3 }]}
    >
      <View style={[styles.layer, ring(0, burning ? 0.4 : 0.25)]} />
      <View style={[styles.layer, ring(1, burning ? 0.6 : 0.4)]} />
      <View style={[styles.layer, { inset: inset * 2 * share }, backgroundImage(fill)]} />
      <GText size={Math.round(54 * share)} weight="700" tabular color={onDisc ?? ink} allowFontScaling={false}>
        {metres ?? '…'}
        {metres !== null && (
          <GText size={Math.round(24 * share)} color={onDisc ?? ink} allowFontScaling={false}>
            {' m'}
          </GText>
        )}
      </GText>
      {word !== null && (
        <GText
          size={16}
          weight={burning ? '700' : '600'}
          center
          color={onDisc ?? wordColour ?? w(0.8)}
          numberOfLines={2}
          maxFontSizeMultiplier={1.25}
          style={{ maxWidth: size - inset * 4 * share - 8 }}
        >
          {word}
        </GText>
      )}
      {note !== null && (
        <GText size={12} center color={onDisc ?? w(0.7)} maxFontSizeMultiplier={1.25}>
          {note}
        </GText>
      )}
    </View>
  );
}

/** Where between freezing and burning a seeker is. */
export function Gauge({ heat }: { heat: number | null }) {
  const { w, ink } = useTrivia();
  // Null stays apart from 0: without a heat there is no marker at all, while a heat of 0 puts it
  // at the cold end. A heat of 0.63 gives 63, used both for the position and for what is read out.
  const at = heat === null ? null : Math.round(from0To1(heat) * 100);
  return (
    <View
      accessible
      accessibilityLabel={at === null ? 'No heat yet' : `Heat, ${at} percent`}
      role="img"
      style={styles.gauge}
    >
      <View style={[styles.bar, backgroundImage(`linear-gradient(90deg, ${cold}, ${warm}, ${hot})`)]}>
        {at !== null && <View style={[styles.marker, { left: `${at}%`, backgroundColor: ink }]} />}
      </View>
      <View style={styles.ends}>
        {['Freezing', 'Burning'].map((end) => (
          <GText key={end} size={12} color={w(0.65)}>
            {end}
          </GText>
        ))}
      </View>
    </View>
  );
}

/**
 * `accessible` makes label and value one element, so they are read together. The style's flex and
 * minWidth of 0 let several share a row and shrink below the width of their text.
 */
export function Stat({ label, value }: { label: string; value: string }) {
  const { w } = useTrivia();
  const lines = useRoomyLine();
  return (
    <View accessible style={[styles.stat, { backgroundColor: w(0.07), borderColor: w(0.12) }]}>
      <GText size={12} color={w(0.65)} numberOfLines={lines}>
        {label}
      </GText>
      <GText size={15} weight="600" tabular numberOfLines={2}>
        {value}
      </GText>
    </View>
  );
}

/**
 * A radius of 999 keeps the layers round at any disc size. The marker is 4 wide, so its margin of
 * -2 centres it on its percentage, and at 20 high it stands out above and below the bar of 10.
 */
const styles = StyleSheet.create({
  still: { pointerEvents: 'none' },
  disc: { alignSelf: 'center', alignItems: 'center', justifyContent: 'center' },
  layer: { position: 'absolute', borderRadius: 999 },
  gauge: { gap: 8, marginTop: 16 },
  bar: { height: 10, borderRadius: 5, justifyContent: 'center' },
  marker: { position: 'absolute', width: 4, height: 20, marginLeft: -2, borderRadius: 2 },
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
  stat: { flex: 1, minWidth: 0, gap: 2, paddingVertical: 10, paddingHorizontal: 14, borderRadius: 18, borderWidth: 1 },
});
