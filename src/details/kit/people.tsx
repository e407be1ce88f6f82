/*
 * Draws people as hexagons in three sizes, and the head of an info screen. The sizes take their
 * colours from useFace, which turns a tone into ink through the current palette; the large one
 * alone uses the ring colour. ContactHead sets the large hexagon over a name and an optional line
 * about a feeling and whatever else there is to say.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { Hex, type HexProps, RingedHex } from '@/design/shapes/Hex';
import { feelingColour } from '@/design/tokens/dev2People';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { type ChatTone, toneInk, useChatx } from './chatx';

type PersonProps = { tone: ChatTone; letter: string; uri?: string | null };

/**
 * Leaves out the name colour of toneInk, so that BigHex can spread the result straight onto its
 * hexagon.
 */
function useFace(tone: ChatTone): Pick<HexProps, 'bg' | 'fg'> & { ring: string } {
  const { bg, fg, ring } = toneInk(tone, useChatx());
  return { bg, fg, ring };
}

/** Whom a screen is about. */
export function BigHex({ tone, letter, uri, dim = false }: PersonProps & { dim?: boolean }) {
  // Dimming swaps the colours for those of neutral; the letter and the picture are passed on
  // unchanged.
  const face = useFace(dim ? 'neutral' : tone);
  return <RingedHex size={88} height={99} ringWidth={4.5} letterSize={33} letter={letter} uri={uri} {...face} />;
}

/** Who wrote a message. */
export function SmallHex({ tone, letter }: Omit<PersonProps, 'uri'>) {
  const { bg, fg } = useFace(tone);
  return <Hex size={22} height={25} letterSize={8} letter={letter} bg={bg} fg={fg} />;
}

/** One of several people. */
export function MemberHex({ tone, letter, uri }: PersonProps) {
  const { bg, fg } = useFace(tone);
  return (
    <View style={styles.member}>
      <Hex size={30} height={34} letterSize={11} letter={letter} uri={uri} bg={bg} fg={fg} />
    </View>
  );
}

type HeadProps = {
  name: string;
  tone: ChatTone;
  uri?: string | null;
  dim?: boolean;
  /**
   * Chooses the colour, while feelingLabel is the word shown. A label without a feeling stays in
   * the muted colour, and a feeling without a label is not shown.
   */
  feeling?: string | null;
  feelingLabel?: string | null;
  /** What else there is to say, after the feeling. */
  rest?: string | null;
  /** Opens the photo, where there is one. */
  onPhoto?: () => void;
};

/** Whom or what an info screen is about. */
export function ContactHead({ name, tone, uri, dim, feeling, feelingLabel, rest, onPhoto }: HeadProps) {
  const { p, dark } = useChatx();
  const hex = <BigHex tone={tone} letter={name} uri={uri} dim={dim} />;
  const ink = feeling ? feelingColour(feeling, dark ? 'dark' : 'light').fg : p.muted;
  // The picture becomes a button only with both a uri and onPhoto. The dot likewise needs both
  // parts: "calm" and "3 km" give "Feeling calm · 3 km", either one alone has no dot, and with
  // neither the line and its margin are gone.
  return (
    <View style={styles.head}>
      {uri && onPhoto ? (
        <Press accessibilityRole="button" accessibilityLabel={`${name}'s picture. Open full screen`} onPress={onPhoto}>
          {hex}
        </Press>
      ) : (
        hex
      )}
      <DText s="title.screen" accessibilityRole="header" style={styles.name}>
        {name}
      </DText>
      {(feelingLabel || rest) && (
        <DText s="body.sm" color={p.muted} style={styles.line}>
          {feelingLabel && 'Feeling '}
          {feelingLabel && (
            <DText s="body.sm" color={ink}>
              {feelingLabel}
            </DText>
          )}
          {feelingLabel && rest && ' · '}
          {rest}
        </DText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  member: { width: 34, alignItems: 'center' }, // as wide as the tiles of the rows around it
  head: { alignItems: 'center' },
  name: { marginTop: space.g12, fontSize: 28, lineHeight: 34, textAlign: 'center' },
  line: { marginTop: space.g4, textAlign: 'center' },
});
