import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { type Dev2Tone, dev2Tone, toneRing } from '@/design/tokens/dev2People';
import { DText } from '@/design/type/DText';
import { initialOf } from '@/design/type/initial';
import { HexFill } from './HexFill';
import { hexHeight, ringFor } from './hexagon';
import { StatusDot } from './StatusDot';

export { initialOf };

export type HexProps = {
  /** The width. */
  size: number;
  height?: number;
  tone?: Dev2Tone;
  /** The person's name; its initial shows. */
  letter?: string | null;
  /** A photo, which covers the letter once it is drawn. */
  uri?: string | null;
  stripes?: boolean;
  /** In place of the tone's colours. */
  bg?: string;
  fg?: string;
  letterSize?: number;
  letterWeight?: string;
  /** A status dot, in the tone's colour or in this one. */
  dot?: boolean | string;
  /** The colour behind the avatar. */
  dotCut?: string;
  opacity?: number;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
};

type RingedHexProps = HexProps & { ring?: string; ringWidth?: number };

/** A person as a hexagon: their photo, or their initial on their tone. */
export function Hex(props: HexProps) {
  return <Avatar {...props} letterShare={0.39} />;
}

/** A person in a ring, in their tone unless told otherwise. */
export function RingedHex({ ring, ringWidth, ...props }: RingedHexProps) {
  const palette = useDev2();
  const colour = ring ?? toneRing(props.tone ?? 'neutral', palette);
  return <Avatar {...props} letterShare={0.36} ring={{ colour, width: ringWidth ?? ringFor(props.size) }} />;
}

type AvatarProps = HexProps & {
  /** The letter's size as a share of the width. */
  letterShare: number;
  ring?: { colour: string; width: number };
};

function Avatar({ size, height = hexHeight(size), tone = 'neutral', letterShare, ring, ...props }: AvatarProps) {
  const { letter, uri, dot, accessibilityLabel } = props;
  const palette = useDev2();
  const { bg, fg } = dev2Tone(tone, palette);
  const { wash, wash2 } = palette.accent;
  const stripes = palette.room ? palette.stripes : ([wash2, wash] as const);
  const fontSize = props.letterSize ?? Math.round(size * letterShare);
  const lineHeight = Math.round((props.letterSize ?? size * letterShare) * 1.2);
  return (
    <View
      accessible={accessibilityLabel !== undefined}
      accessibilityRole={accessibilityLabel === undefined ? undefined : 'image'}
      accessibilityLabel={accessibilityLabel}
      style={[{ width: size, height, opacity: props.opacity }, props.style]}
    >
      <HexFill
        width={size}
        height={height}
        ground={props.bg ?? bg}
        stripes={props.stripes ? stripes : undefined}
        uri={uri}
        ring={ring}
      >
        {!!letter && (
          <View aria-hidden style={styles.letter}>
            <DText
              weight={props.letterWeight ?? '400'}
              color={props.fg ?? fg}
              allowFontScaling={false}
              style={{ fontSize, lineHeight }}
            >
              {initialOf(letter)}
            </DText>
          </View>
        )}
      </HexFill>
      {!!dot && (
        <StatusDot colour={dot === true ? toneRing(tone, palette) : dot} cut={props.dotCut ?? palette.raised} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  letter: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
