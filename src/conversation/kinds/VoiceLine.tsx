/*
 * Draws a voice note in a bubble of fixed width, with the sender's face beside it. A sent note
 * leaves its player and its time as separate elements for screen readers. An unsent one turns the
 * whole body into a single element, so that a tap on a failed note reaches `onRetry`.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { VoiceNote } from '@/expressions/voice/VoiceNote';
import type { LineOf } from './bubbleLine';
import type { BubbleParts } from './bubbleParts';
import { LineBody } from './LineBody';
import { PendingMeta } from './PendingMeta';
import { KIT_SENDER_GUTTER } from './senderGutter';
import { spokenTime, TimeWithStar } from './TimeWithStar';

type Props = BubbleParts & { m: LineOf<'voice'>; isOutlined: boolean };

export function VoiceLine({ m, isOutlined, look, box, face, name, starred, tick, onHold, onRetry }: Props) {
  const { c } = useTheme();
  // A window 360 wide gives 280.8, rounded to 281; one 390 wide gives 304, which is capped at 300.
  const widest = Math.min(300, Math.round(useWindowDimensions().width * 0.78));
  const { self, meta, length, pending } = m;
  // Others' notes give up the gutter, which leaves room for the face in the same row.
  const width = self ? widest : widest - KIT_SENDER_GUTTER;
  // An outlined bubble has no dark ground, so the user's own note then takes the gold accent and
  // the player's default colours, as others' notes do.
  const isFilled = self && !isOutlined;
  const accent = isFilled ? look.ink : c['gold.text'];
  const whose = self ? 'Your voice note' : `Voice note from ${m.name || 'someone'}`;
  // Built apart because `VoiceNote` places it, as `trailing`. It needs its own label, as the
  // `LineBody` of a sent note is not accessible.
  const time = (
    <View accessible role="group" accessibilityLabel={`${whose}, ${spokenTime(meta, starred, tick)}`}>
      <TimeWithStar time={meta} {...{ starred, tick }} color={look.faint} readColor={look.read} />
    </View>
  );
  return (
    <View style={[styles.line, self && styles.own]}>
      {face}
      <LineBody accessible={pending !== undefined} {...{ pending, onHold, onRetry }} style={self && styles.toTheRight}>
        <View style={{ ...box, width, paddingTop: space[5], paddingBottom: space[3] }}>
          {name}
          <VoiceNote
            uri={pending ? undefined : m.uri} // a button in a button could not be reached
            length={length}
            button={accent}
            played={accent}
            {...(isFilled && { color: look.ink, dim: look.faint })}
            onHold={pending ? undefined : onHold}
            trailing={pending ? undefined : time}
          />
        </View>
        {pending && <PendingMeta pending={pending} />}
      </LineBody>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: space[5] },
  own: { justifyContent: 'flex-end' },
  toTheRight: { alignItems: 'flex-end' },
});
