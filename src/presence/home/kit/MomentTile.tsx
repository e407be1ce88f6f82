/*
 * Draws one tile of a strip, which is either a moment or the dashed place to share one. The share
 * flag picks between the two, and both take their size from the same function, so they line up. A
 * moment is built in layers: its face at the back, then a foot with the name and age, then a ring
 * if it is unseen. The face is told how much height the foot leaves, and cuts its words to fit.
 */
import { Image, type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import type { Dev2Tone } from '@/design/tokens/dev2People';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { fontFace, type MomentFont } from '@/moments/momentLook';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { IconPlus } from '@/ui/dev2/icons';
import { Stripes } from '@/ui/dev2/Stripes';

/**
 * What fills the tile. With no picture and no words, stripes are drawn.
 */
type Face = {
  /** A picture, which goes before the words. A cover goes before the address. */
  uri?: string | null;
  /** Bucket and path of a private picture. */
  cacheKey?: string;
  cover?: string | ImageSourcePropType | null;
  text?: string | null;
  font?: MomentFont | null;
  /** The colour behind the words, and a gradient over it. */
  ground?: string | null;
  groundImage?: string;
};

type MomentProps = Face & {
  /**
   * Left out or false means a moment. This is what lets the type checker tell the two sets of
   * props apart.
   */
  share?: false;
  small?: boolean;
  name?: string;
  letter?: string;
  tone?: Dev2Tone;
  /** Its age in words. */
  ago?: string | null;
  /**
   * Adds a ring to the tile and "new" to what is spoken.
   */
  unseen?: boolean;
  onPress?: () => void;
};

/** At the end of the strip, for the user's own. */
type ShareProps = { share: true; small?: boolean; onPress: () => void };

/** What the name and its badge take at the bottom. */
const FOOT = 36;

export const MOMENT_TILE = { width: 112, height: 150 };

/**
 * Width and height change together, and the height also decides how many lines of words fit.
 */
const sizeOf = (small: boolean) => (small ? { width: 92, height: 128 } : MOMENT_TILE);

/** A moment in a strip of them, or the place for one more. */
export function MomentTile(props: MomentProps | ShareProps) {
  return props.share ? <ShareTile {...props} /> : <Moment {...props} />;
}

function Moment({ small = false, name, letter, tone, ago, unseen = false, onPress, ...face }: MomentProps) {
  const palette = useDev2();
  // Missing parts drop out before joining. The name "Ann" with the age "2 h" and unseen gives
  // "Ann, 2 h, new", and a tile without a name starts with "Moment". The age is spoken even then,
  // though it is drawn only in the foot, which needs a name.
  const spoken = [name ?? 'Moment', ago, unseen && 'new'].filter(Boolean).join(', ');
  const hex = small ? 18 : 20;
  // Words may run down to the foot if there is a name, and otherwise to the usual padding. The hex
  // needs both a letter and a tone. The ring is a layer of its own and comes last, so it covers
  // the picture's edge and takes no room from the face.
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={spoken}
      onPress={onPress}
      style={[styles.tile, sizeOf(small)]}
    >
      <MomentFace {...face} room={sizeOf(small).height - (name ? FOOT : space.g10)} />
      {name && (
        <View style={[styles.foot, backgroundImage(gradient.tileFoot(palette))]}>
          {letter && tone && <Hex size={hex} tone={tone} letter={letter} />}
          <DText s="time" color={palette.onDeep} numberOfLines={1} maxFontSizeMultiplier={1.2} style={styles.name}>
            {name}
          </DText>
          {ago && (
            <DText s="time" color={palette.onDeep} numberOfLines={1} maxFontSizeMultiplier={1.2} style={styles.age}>
              · {ago}
            </DText>
          )}
        </View>
      )}
      {unseen && <View style={[styles.unseen, { borderColor: palette.accent.base }]} />}
    </Press>
  );
}

/** `room` is the height down to which words may reach. */
function MomentFace({ uri, cacheKey, cover, text, font, ground, groundImage, room }: Face & { room: number }) {
  const { accent, onDeep } = useDev2();
  // Only a null or undefined cover gives way to the address.
  const picture = cover ?? uri;
  const stripes = <Stripes radius={0} style={StyleSheet.absoluteFill} />;
  // A string is loaded as an address, with stripes behind it while it is on its way.
  if (typeof picture === 'string') {
    return (
      <>
        {stripes /* until it has come */}
        <MovingPicture uri={picture} cacheKey={cacheKey} style={StyleSheet.absoluteFill} />
      </>
    );
  }
  // Whatever is left that is not a string is an image source, which Image takes directly.
  if (picture) return <Image source={picture} resizeMode="cover" style={StyleSheet.absoluteFill} />;
  if (!text) return stripes;
  const { face, scale } = fontFace(font);
  // Without a chosen font the line height is 18 and the label style keeps its own face and size.
  // With one, size and line height grow by the same scale.
  const lineHeight = 18 * (font ? scale : 1);
  const set = font && { fontFamily: face, fontSize: 13.5 * scale, lineHeight };
  // A small tile with a name has 128 - 36 = 92 of room. If the padding is 10, that is 82 / 18 =
  // 4.5, so 4 lines, and 5 is the most for a tile of either size. The sum holds only because font
  // scaling is off for these words.
  const lines = Math.min(5, Math.floor((room - space.g10) / lineHeight));
  return (
    <View
      style={[
        styles.words,
        { backgroundColor: ground ?? accent.deep },
        groundImage !== undefined && backgroundImage(groundImage),
      ]}
    >
      <DText s="label" weight="700" color={onDeep} allowFontScaling={false} numberOfLines={lines} style={set}>
        {text}
      </DText>
    </View>
  );
}

function ShareTile({ small = false, onPress }: ShareProps) {
  const { accent } = useDev2();
  // The disc shrinks a little with the small tile.
  const disc = small ? 34 : 36;
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel="Share a moment"
      onPress={onPress}
      style={[styles.tile, styles.share, sizeOf(small), { borderColor: accent.rule }]}
    >
      <View style={[styles.disc, { width: disc, height: disc, backgroundColor: accent.wash }]}>
        <IconPlus color={accent.text} />
      </View>
      <DText s="small" color={accent.text}>
        Share one
      </DText>
    </Press>
  );
}

/**
 * The tile clips its content, which gives pictures and stripes its round corners. The ring repeats
 * the same radius in order to follow them.
 */
const styles = StyleSheet.create({
  tile: { borderRadius: radius.md, overflow: 'hidden' },
  unseen: { ...StyleSheet.absoluteFill, borderWidth: 2, borderRadius: radius.md },
  words: { ...StyleSheet.absoluteFill, padding: space.g10 },
  foot: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g5,
    padding: space.g8,
    paddingTop: space.g18,
  },
  name: { flexShrink: 1 },
  age: { flexShrink: 0 },
  share: { alignItems: 'center', justifyContent: 'center', gap: space.g8, borderWidth: 1, borderStyle: 'dashed' },
  disc: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
});
