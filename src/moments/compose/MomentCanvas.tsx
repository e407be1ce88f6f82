/*
 * Lays out the page for a moment made of words: a field on the chosen ground, with the author
 * above and the audience panel below. Words, font and ground come in as props and each change goes
 * out through a callback; the one thing kept here is the measured height of the writing area. That
 * height decides whether the page is tight, and then the header and the grounds go, the close
 * button moves into the author's row and the letters may shrink. The keyboard is a separate
 * signal, which hides the kinds and folds the panel.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Press } from '@/design/motion';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { RingedHex } from '@/design/shapes/Hex';
import { useKeyboardShown } from '@/design/scroll/KeyboardLift';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { type } from '@/design/tokens/dev2Type';
import { space } from '@/design/tokens/dev2Scales';
import { MOMENT_GROUNDS } from '@/design/tokens/momentGrounds';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { growingField } from '@/platform/screen/growingField';
import { IconClose } from '@/ui/dev2/icons';
import { noRing } from '@/ui/parts/noRing';
import { RoundButton } from '@/ui/parts/RoundButton';
import { SideStrip } from '@/ui/parts/SideStrip';
import { fontFace, groundColors, groundImage, type MomentFont, type MomentGround } from '../momentLook';
import { FontPill } from './FontPill';
import { useTight } from './useTight';
import { WhoPanel, type WhoPanelProps } from './WhoPanel';
import { ownColours } from '@/platform/screen/ownColours';

/**
 * The number of lines that should stay in sight in tight room. Below that, the letters shrink.
 */
const LEAST_LINES = 3;

/**
 * Takes on what the panel needs, except folded and tight, which are worked out here from the
 * keyboard and the room.
 */
type Props = Omit<WhoPanelProps, 'folded' | 'tight'> & {
  author: { userId: string | null; name: string };
  body: string;
  onBody: (text: string) => void;
  maxLength: number;
  /** Stands under the grounds. */
  kinds: ReactNode;
  font: MomentFont;
  onFont: () => void;
  ground: MomentGround;
  onGround: (ground: MomentGround) => void;
  onClose: () => void;
};

/** Where a moment of words is written, looking as it will look. What isn't needed for that makes room for a keyboard. */
export function MomentCanvas({ author, body, onBody, maxLength, kinds, font, onFont, ground, ...props }: Props) {
  // What is left in "who" is spread onto the panel as it is. A new prop meant for this page has to
  // be taken out above or here, or it would be passed on too.
  const { onGround, onClose, ...who } = props;
  const { text } = useDev2();
  const { top } = useSafeAreaInsets();
  // Not the same as tight: with a keyboard up on a tall screen the panel folds while header and
  // grounds stay.
  const isTyping = useKeyboardShown();
  const { face, scale } = fontFace(font);
  // Endless until the area has been measured, so the first render uses the full layout and
  // full-sized letters.
  const [room, setRoom] = useState(Infinity);
  const isTight = useTight(room);
  // The line height in whole units for this font. If the token were 30 and the scale 1, 33.6 would
  // round to 34.
  const line = Math.round(type.moment.lineHeight * scale * 1.12);
  // Shrinks letters and lines together so that LEAST_LINES fit, and never enlarges them. With a
  // line of 34, three need 102: a room of 80 gives about 0.78, while a room of 150 is capped at 1.
  const fit = isTight ? Math.min(1, room / (LEAST_LINES * line)) : 1;
  // Made once and given to either the header or the author's row, depending on tight, so there is
  // one close button in both layouts.
  const close = <Close onPress={onClose} />;
  // The room is measured on the area around the field, not on the field, so smaller letters don't
  // change the number they were worked out from. The field grows with its words and leaves
  // scrolling to the ScrollView. Its line height is rounded down so that the lines still fit: 34
  // at 0.78 becomes 26, and three of those take 78 of the 80.
  return (
    <View
      style={[
        styles.whole,
        isTight && styles.tight,
        { paddingTop: top, backgroundColor: groundColors(ground)?.[1] },
        backgroundImage(groundImage(ground) ?? ''),
      ]}
    >
      {!isTight && <Head close={close} />}
      <Author {...author} font={font} onFont={onFont} close={isTight && close} />
      <View onLayout={onLaidOut(({ height }) => setRoom(height))} style={styles.area}>
        <View style={styles.above} />
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={[styles.words, !isTight && styles.last]}>
          <TextInput
            autoFocus
            multiline
            allowFontScaling={false} // nor do those who see it get it larger
            scrollEnabled={false}
            value={body}
            onChangeText={onBody}
            maxLength={maxLength}
            accessibilityLabel="Write your moment"
            placeholder="What's on your mind?"
            placeholderTextColor={alpha(text, 0.7)}
            cursorColor={text}
            selectionColor={text}
            style={[
              growingField,
              styles.field,
              {
                color: text,
                fontFamily: face,
                fontSize: Math.round(type.moment.size * scale * fit),
                lineHeight: Math.floor(line * fit),
              },
            ]}
          />
        </ScrollView>
      </View>
      {!isTight && <Grounds ground={ground} onGround={onGround} />}
      {!isTyping && kinds}
      <WhoPanel {...who} folded={isTyping} tight={isTight} />
    </View>
  );
}

/**
 * Drawn 40 across but with a reach of 48. Its half-clear page colour keeps the cross apart from
 * whatever ground lies behind it.
 */
function Close({ onPress }: { onPress: () => void }) {
  const { page, text } = useDev2();
  return (
    <RoundButton
      look={{ size: 40, box: { backgroundColor: alpha(page, 0.45) }, ink: text, reach: 48 }}
      label="Close"
      onPress={onPress}
    >
      <IconClose size={17} color={text} />
    </RoundButton>
  );
}

/**
 * The empty box at the right is as wide as the close button, 40, which keeps the title in the
 * middle. Change one and the other must follow.
 */
function Head({ close }: { close: ReactNode }) {
  return (
    <View style={styles.head}>
      {close}
      <DText s="kicker" accessibilityRole="header" style={styles.title}>
        New moment
      </DText>
      <View style={styles.balance} />
    </View>
  );
}

/**
 * close is false when the header already holds the button, and React draws nothing for false.
 */
type AuthorProps = Props['author'] & { font: MomentFont; onFont: () => void; close: ReactNode };

function Author({ userId, name, font, onFont, close }: AuthorProps) {
  const { accent } = useDev2();
  // The photo's hook is called among the props. That keeps to the rules of hooks because this
  // element is built on every render, without a condition.
  return (
    <View style={styles.author}>
      {close}
      <RingedHex
        size={24}
        height={27}
        tone="you"
        letter={name}
        letterSize={9}
        uri={usePersonPhoto(userId)}
        ring={accent.text}
        ringWidth={2.5}
      />
      <DText s="meta" numberOfLines={1} style={styles.name}>
        {`${name} · now`}
      </DText>
      <FontPill font={font} onPress={onFont} />
    </View>
  );
}

/**
 * A set of radio buttons whose checked one follows from the ground passed in. A press reports the
 * key and changes nothing here.
 */
function Grounds({ ground, onGround }: Pick<Props, 'ground' | 'onGround'>) {
  const { text } = useDev2();
  return (
    <SideStrip reach={5} role="radiogroup" aria-label="Background" contentContainerStyle={styles.swatches}>
      {MOMENT_GROUNDS.map(({ key, label, to }) => {
        const isOn = key === ground;
        // The hit slop of 5 on each side makes a swatch of 34 answer to touches over 44. Being
        // chosen shows in the border's strength, not in the size, so the row doesn't shift.
        return (
          <Press
            key={key}
            accessibilityRole="radio"
            aria-checked={isOn}
            accessibilityLabel={`${label} background`}
            hitSlop={5}
            onPress={() => onGround(key)}
            style={[styles.swatch, { borderColor: isOn ? text : alpha(text, 0.25) }]}
          >
            <View style={[styles.disc, { backgroundColor: to }, backgroundImage(groundImage(key) ?? ''), ownColours]} />
          </Press>
        );
      })}
    </SideStrip>
  );
}

/**
 * In a swatch of 34, two borders of 2 and two paddings of 3 leave a disc of 24, with a clear ring
 * between disc and border. A radius of 14 is more than half of that, so the disc stays round.
 */
const styles = StyleSheet.create({
  whole: { flex: 1, gap: space.g12 },
  tight: { gap: space.g8 },
  head: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.gutter, paddingTop: space.g8 },
  title: { flex: 1, textAlign: 'center' },
  balance: { width: 40 },
  author: { flexDirection: 'row', alignItems: 'center', gap: space.g10, paddingHorizontal: space.gutter },
  name: { flex: 1, minWidth: 0 },
  area: { flex: 1 },
  /** It gives way before the words scroll. */
  above: { flexBasis: 96, flexShrink: 1_000 },
  words: { paddingHorizontal: space.gutter },
  last: { paddingBottom: space.g18 },
  field: {
    padding: 0,
    textAlignVertical: 'top',
    ...noRing,
  },
  swatches: { gap: space.g10, paddingHorizontal: space.gutter },
  swatch: { width: 34, height: 34, padding: 3, borderWidth: 2, borderRadius: 17 },
  disc: { flex: 1, borderRadius: 14, overflow: 'hidden' },
});
