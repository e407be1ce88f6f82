/*
 * Draws the stickers of the packs as vector shapes in a box of 120 by 120 units, scaled to the
 * size asked for. PackArt looks the sticker up, turns the theme into four named colours and
 * provides them through the Ink context. The drawings are elements built once, when the module
 * loads, so they hold no colours themselves: the small shape components read them from Ink as they
 * render. A sticker with words gets a speech bubble first, and its drawing is painted over that.
 */
import { createContext, type ReactElement, type ReactNode, useContext } from 'react';
import { View } from 'react-native';
import Svg, { Circle, G, Line, Path, Rect, Text } from 'react-native-svg';
import { markOutlines } from '@/design/brand/markOutlines';
import { useTheme } from '@/design/theme/ThemeContext';
import { faceOf } from '@/design/type/face';
import { packSticker } from '../stickerPacks';
import { bubblePath, CRESCENT, HEART, starPath, wordLines } from './packShapes';

type Props = { pack: string; id: string; size: number };

/** A sticker of a pack, drawn in the colours of the theme around it. */
export function PackArt({ pack, id, size }: Props) {
  const { c } = useTheme();
  // When nothing is found, the label falls back to plain "Sticker" and Unknown is drawn. Unknown
  // also stands in for a sticker that is in its pack but has no entry in the drawings table, so a
  // new sticker needs an entry under "pack/id".
  const sticker = packSticker(pack, id);
  const ink = { line: c.gold, wash: c['gold.wash'], text: c['gold.text'], ground: c['bg.page'] };
  return (
    <View accessible accessibilityRole="image" accessibilityLabel={sticker ? `Sticker: ${sticker.label}` : 'Sticker'}>
      <Svg width={size} height={size} viewBox="0 0 120 120" aria-hidden>
        <Ink value={ink}>
          {sticker?.words ? <Words words={sticker.words} /> : null}
          {(sticker && drawings[`${pack}/${id}`]) ?? <Unknown />}
        </Ink>
      </Svg>
    </View>
  );
}

/**
 * The keys double as the names that a shape may give as its fill, so renaming one means changing
 * the drawings that use it.
 */
type Colours = { line: string; wash: string; text: string; ground: string };
/**
 * Has to be provided above the shapes, as PackArt does inside its Svg; the default here only
 * satisfies the type.
 */
const Ink = createContext<Colours>({ line: '', wash: '', text: '', ground: '' });

/** What an area is filled with. */
type Fill = keyof Colours | 'none';
const LINE = 5;

type OutlineProps = { d: string; fill?: Fill; width?: number };

/**
 * The base of nearly all the shapes: fills a path with a named colour and strokes it with the line
 * colour. Round joins and caps also give open paths, such as an arrow, soft ends.
 */
function Outline({ d, fill = 'wash', width = LINE }: OutlineProps) {
  const ink = useContext(Ink);
  // "none" is a value that SVG knows and not a key of the colours, so it passes through without a
  // lookup.
  const ground = fill === 'none' ? fill : ink[fill];
  return (
    <Path d={d} fill={ground} stroke={ink.line} strokeWidth={width} strokeLinejoin="round" strokeLinecap="round" />
  );
}

type DiscProps = { at: readonly [number, number]; r: number; fill?: Fill; width?: number; opacity?: number };

/**
 * Unlike Outline, it is by default a solid dot in the line colour with a stroke of no width.
 * Callers that want a ring give both a fill and a width.
 */
function Disc({ at: [cx, cy], r, fill = 'line', width = 0, opacity }: DiscProps) {
  const ink = useContext(Ink);
  const ground = fill === 'none' ? fill : ink[fill];
  return <Circle cx={cx} cy={cy} r={r} fill={ground} stroke={ink.line} strokeWidth={width} opacity={opacity} />;
}

type StarProps = { at: readonly [number, number]; r: number; fill?: Fill };

/**
 * A fill that is left out arrives as undefined, so Outline's own default, the wash, applies.
 */
const Star = ({ at: [x, y], r, fill }: StarProps) => <Outline d={starPath(x, y, r)} fill={fill} />;
/**
 * Takes its fill from the line colour whatever the caller passes, with a thin stroke that suits
 * small sizes.
 */
const Sparkle = ({ at: [x, y], r }: StarProps) => <Outline d={starPath(x, y, r, 4, 0.28)} fill="line" width={2} />;

type SmallProps = OutlineProps & { scale: number; at: readonly [number, number] };

/** A shape made smaller about the centre of its box, which comes to stand at `at`. Its outline keeps its width. */
function Small({ d, fill, width = LINE, scale, at: [x, y] }: SmallProps) {
  // Scaling moves the centre of the box, 60, to 60 times the scale, and the shift makes up the
  // rest. At scale 0.3 and [100, 30] the shift is 82 and 12, and the centre lands on 82 + 18 = 100
  // and 12 + 18 = 30. The stroke is scaled too, so it is divided beforehand: 4 becomes 13.3 and is
  // drawn as 4.
  return (
    <G transform={`translate(${x - 60 * scale} ${y - 60 * scale}) scale(${scale})`}>
      <Outline d={d} fill={fill} width={width / scale} />
    </G>
  );
}

/**
 * Sets the words in a bubble that leaves the top of the box free. The heights and baselines below
 * provide for one line or two, so text split into more would need a baseline for each further
 * line.
 */
function Words({ words }: { words: string }) {
  const ink = useContext(Ink);
  const { lines, size } = wordLines(words);
  const top = 40; // below the small drawing at the right
  const height = lines.length === 1 ? 46 : 62;
  // 63 for one line, as 40 + 46 / 2, and 71 for two, as 40 + 62 / 2.
  const middle = top + height / 2;
  // Text is placed by its baseline, so a single line has to sit a little below the middle to look
  // centred: at size 20, on 63 + 7.2 = 70.2. Two lines at that size stand on 64 and 88, which is
  // 1.2 times the size apart.
  const baselines = lines.length === 1 ? [middle + 0.36 * size] : [middle - 2 - 0.25 * size, middle - 2 + 0.95 * size];
  return (
    <>
      <Outline d={bubblePath(top, height)} />
      {lines.map((line, index) => (
        <Text
          key={line}
          x={60}
          y={baselines[index]}
          textAnchor="middle"
          fill={ink.text}
          fontSize={size}
          {...faceOf('600')}
        >
          {line}
        </Text>
      ))}
    </>
  );
}

/**
 * The angle is in radians. In SVG y grows downwards, so a positive angle turns clockwise and a
 * negative one leads above the centre.
 */
const polar = (cx: number, cy: number, r: number, angle: number) =>
  [cx + r * Math.cos(angle), cy + r * Math.sin(angle)] as const;

function Sun({ at, r }: StarProps) {
  // Eight rays, an eighth of a turn apart, joined into one path. With r 8 at [96, 26] they run
  // from 14 to 21 units out, and the first is "M110 26L117 26".
  const rays = Array.from({ length: 8 }, (_, k) => {
    const [from, to] = [r + 6, r + 13].map((distance) => polar(...at, distance, (k * Math.PI) / 4).join(' '));
    return `M${from}L${to}`;
  });
  return (
    <>
      <Disc at={at} r={r} fill="wash" width={LINE} />
      <Outline d={rays.join('')} fill="none" />
    </>
  );
}

/**
 * The back is painted first and the front over it. The front is filled with the page colour, so it
 * hides what it covers and seems cut out of the back.
 */
function Mark() {
  const ink = useContext(Ink);
  return (
    <G transform="translate(0 2)">
      <Path d={markOutlines.back} fill={ink.line} />
      <Outline d={markOutlines.front} fill="ground" width={markOutlines.rim * 1.4} />
    </G>
  );
}

function Rings() {
  // The two outer dots are placed with the radii 32 and 46 of the rings they sit on. A change to
  // one of those rings has to be made in the matching polar call too.
  const centre = [60, 60] as const;
  return (
    <>
      <Disc at={centre} r={18} fill="none" width={2.5} opacity={0.8} />
      <Disc at={centre} r={32} fill="none" width={2.5} opacity={0.8} />
      <Disc at={centre} r={46} fill="none" width={2.5} opacity={0.5} />
      <Disc at={centre} r={8} />
      <Disc at={polar(60, 60, 32, -0.7)} r={5} fill="wash" width={3} />
      <Disc at={polar(60, 60, 46, 2.3)} r={4} />
    </>
  );
}

function ShootingStar() {
  const { line } = useContext(Ink);
  // Three trails, each lower, shorter and fainter than the one before. For 0, 12 and 24 they end
  // at x 56, 50 and 44, with opacity 1, 0.7 and 0.4. The star comes last and so lies on top where
  // they meet.
  return (
    <>
      {[0, 12, 24].map((o) => (
        <Line
          key={o}
          x1={18}
          y1={70 + o}
          x2={56 - o / 2}
          y2={50 + o / 2}
          stroke={line}
          strokeWidth={3.5}
          strokeLinecap="round"
          opacity={1 - o / 40}
        />
      ))}
      <Star at={[76, 42]} r={26} />
    </>
  );
}

/**
 * An empty rounded square, set in by 20 units on each side.
 */
function Unknown() {
  const { line } = useContext(Ink);
  return <Rect x={20} y={20} width={80} height={80} rx={20} fill="none" stroke={line} strokeWidth={LINE} />;
}

/**
 * Puts several shapes into one drawing, painted in the order given, so later ones lie on top. The
 * index will do as a key because these lists are fixed. This and the constants below have to stand
 * before the drawings, which use them while the module loads.
 */
const all = (...parts: ReactNode[]) => (
  <>
    {parts.map((part, index) => (
      <G key={index}>{part}</G>
    ))}
  </>
);
/**
 * The fill is what tells these hearts apart: the page colour for a hollow one, the line colour for
 * a full one.
 */
const smallHeart = (fill: Fill) => <Small d={HEART} scale={0.3} at={[100, 30]} fill={fill} width={4} />;
/**
 * One element shared by two drawings, which works because React elements are never changed after
 * they are made.
 */
const sparkle = <Sparkle at={[100, 28]} r={12} />;

/** By pack and sticker. Over the speech bubble, where there are words. */
const drawings: Record<string, ReactElement> = {
  'orbit/mark': <Mark />,
  'orbit/rings': <Rings />,
  'orbit/star': all(<Star at={[60, 62]} r={42} />, <Sparkle at={[100, 22]} r={9} />),
  'orbit/heart': <Outline d={HEART} />,
  'orbit/two-hearts': all(
    <Small d={HEART} scale={0.62} at={[46, 54]} />,
    <Small d={HEART} scale={0.62} at={[76, 72]} fill="line" />,
  ),
  'orbit/light-on': all(<Disc at={[100, 28]} r={15} fill="ground" width={2.5} />, <Disc at={[100, 28]} r={7} />),
  'orbit/close': all(
    <Disc at={[92, 28]} r={11} fill="ground" width={2.5} />,
    <Disc at={[106, 28]} r={11} fill="ground" width={2.5} />,
    <Disc at={[95, 28]} r={4} />,
    <Disc at={[103, 28]} r={4} />,
  ),
  'orbit/sparkle': all(
    <Sparkle at={[56, 62]} r={40} />,
    <Sparkle at={[96, 26]} r={12} />,
    <Sparkle at={[24, 24]} r={8} />,
  ),
  'words/home-safe': <Outline d="M86 30L100 18L114 30V44H86Z" fill="ground" width={4} />,
  'words/on-my-way': <Outline d="M84 30H112M102 20L112 30L102 40" fill="none" />,
  'words/thinking-of-you': sparkle,
  'words/here-for-you': sparkle,
  'words/miss-you': smallHeart('ground'),
  'words/love-you': smallHeart('line'),
  'words/proud-of-you': smallHeart('line'),
  'words/call-me': all(<Disc at={[100, 28]} r={13} fill="ground" width={4} />, <Disc at={[100, 28]} r={4} />),
  'night/moon': all(<Outline d={CRESCENT} />, <Sparkle at={[96, 30]} r={9} />, <Sparkle at={[84, 54]} r={5} />),
  'night/goodnight': <Small d={CRESCENT} scale={0.3} at={[98, 28]} fill="ground" width={4} />,
  'night/sleep-well': all(<Sparkle at={[92, 26]} r={9} />, <Sparkle at={[108, 36]} r={6} />),
  'night/good-morning': <Sun at={[96, 26]} r={8} />,
  'night/shooting-star': <ShootingStar />,
  'night/stars': all(
    <Star at={[44, 70]} r={30} />,
    <Star at={[90, 36]} r={18} fill="none" />,
    <Sparkle at={[94, 88]} r={10} />,
  ),
};
