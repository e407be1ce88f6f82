/*
 * Lays out one voice message as a bubble, at the right for the user and beside a face for others.
 * The message's self and pending fields drive nearly every choice: colours, width, which corner is
 * tight, and what can be pressed. While it is pending the whole bubble is one accessible element;
 * after that the player and its time are reached separately.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { VoiceNote } from '@/expressions/voice/VoiceNote';
import type { LineOf } from './bubbleLine';
import { type BubbleParts, TIGHT_CORNER } from './bubbleParts';
import { LineBody } from './LineBody';
import { PendingMeta } from './PendingMeta';
import { KIT_SENDER_GUTTER } from './senderGutter';
import { spokenTime, TimeWithStar } from './TimeWithStar';

type Props = BubbleParts & { m: LineOf<'voice'>; isOutlined: boolean };

export function VoiceLine({ m, isOutlined, look, face, name, first, starred, tick, onHold, onRetry }: Props) {
  const { c } = useTheme();
  // On a window 360 wide this gives 281, as 280.8 is rounded; at 400 it would be 312, so the cap
  // of 300 holds.
  const widest = Math.min(300, Math.round(useWindowDimensions().width * 0.78));
  const { self, meta, length, pending } = m;
  // Only a filled bubble passes its own colour and dim to VoiceNote; an outlined one leaves
  // VoiceNote's defaults in place.
  const isFilled = self && !isOutlined;
  const accent = isFilled ? look.ink : c['gold.text'];
  const whose = self ? 'Your voice note' : `Voice note from ${m.name || 'someone'}`;
  const time = (
    <View accessible accessibilityRole="text" accessibilityLabel={`${whose}, ${spokenTime(meta, starred, tick)}`}>
      <TimeWithStar time={meta} {...{ starred, tick }} color={look.faint} readColor={look.read} />
    </View>
  );
  // Others' bubbles are narrower by the sender gutter, so that face and bubble together stay
  // within the widest width.
  return (
    <View style={[styles.line, self && styles.own]}>
      {face}
      <View style={self && styles.toTheRight}>
        <LineBody
          accessible={pending !== undefined}
          {...{ pending, onHold, onRetry }}
          style={[
            look.box,
            styles.box,
            { width: self ? widest : widest - KIT_SENDER_GUTTER },
            first && (self ? styles.tightRight : styles.tightLeft),
          ]}
        >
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
        </LineBody>
        {pending && <PendingMeta pending={pending} />}
      </View>
    </View>
  );
}

/**
 * These paddings name one side each, so they win over the paddingVertical in look.box. The tight
 * corners win over its borderRadius in the same way.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: space[5] },
  own: { justifyContent: 'flex-end' },
  toTheRight: { alignItems: 'flex-end' },
  box: { paddingTop: space[5], paddingBottom: space[3] },
  tightLeft: { borderTopLeftRadius: TIGHT_CORNER },
  tightRight: { borderTopRightRadius: TIGHT_CORNER },
});
