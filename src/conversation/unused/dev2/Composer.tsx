/*
 * Draws the row where a message is written: a button on the left, a growing field with an optional
 * camera, and a round button that records or sends. The text is controlled, so typing goes out
 * through onChangeText and shows once it returns as value. Whether value is blank decides the
 * rest: blank offers the camera and a microphone to hold, other text offers Send. Quick chips
 * stand above the row when there are some and onChip is given.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { Press, Swap } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { shadow } from '@/design/tokens/dev2Shadows';
import { size, space } from '@/design/tokens/dev2Scales';
import { type } from '@/design/tokens/dev2Type';
import { faceOf } from '@/design/type/face';
import { growingField } from '@/platform/screen/growingField';
import { IconCamera, IconHeart, IconMic, IconPlus, IconSend } from '@/ui/dev2/icons';
import { QuickChips } from '@/ui/dev2/QuickChips';
import { noRing } from '@/ui/parts/noRing';
import { useFieldInput } from '@/ui/parts/useFieldInput';

type Props = {
  value: string;
  onChangeText: (text: string) => void;
  placeholder: string;
  /**
   * Gets no text, since the caller already holds it. The composer does not clear the field after
   * sending; the caller does so by changing value.
   */
  onSend: () => void;
  /**
   * Serves both faces of the left button: with p.room set it shows a heart and is labelled "Send a
   * heart", otherwise a plus labelled "Attach".
   */
  onAttach: () => void;
  onCamera?: () => void;
  /** A finger holds the microphone for as long as it records. */
  onMicPressIn?: () => void;
  onMicPressOut?: () => void;
  /** Replies to send with one press. */
  chips?: readonly string[];
  /**
   * Without it the chips are not drawn at all.
   */
  onChip?: (chip: string) => void;
  inputProps?: ComponentProps<typeof TextInput>;
};

/** Where a message is written. Its text lives with the caller. */
export function Composer({ value, placeholder, chips = [], onChip, ...props }: Props) {
  const p = useDev2();
  // Spaces and line breaks alone count as blank, so they leave the microphone in place and onSend
  // out of reach. The trim is for this test only; value itself keeps its spaces.
  const isBlank = value.trim() === '';
  // The composer's own value, placeholder and onChangeText come after the spread, so they win over
  // the same names in inputProps.
  const { input } = useFieldInput({ ...props.inputProps, value, placeholder, onChangeText: props.onChangeText });
  return (
    <View style={styles.column}>
      {chips.length > 0 && onChip && <QuickChips chips={chips} onPick={onChip} center={false} />}
      <View style={styles.row}>
        <Press
          onPress={props.onAttach}
          accessibilityRole="button"
          accessibilityLabel={p.room ? 'Send a heart' : 'Attach'}
          style={[styles.circle, { backgroundColor: p.raised, boxShadow: shadow.edge(p) }]}
        >
          {p.room ? (
            <IconHeart size={19} color={p.accent.base} fill={p.accent.base} />
          ) : (
            <IconPlus size={19} color={p.text} />
          )}
        </Press>
        <View
          style={[styles.box, { backgroundColor: p.raised }, !p.room && { borderWidth: 1, borderColor: p.hair.base }]}
        >
          <TextInput
            accessibilityLabel={placeholder}
            multiline
            {...input}
            style={[styles.field, growingField, { color: p.text }]}
          />
          {props.onCamera && isBlank && (
            <Press onPress={props.onCamera} hitSlop={10} accessibilityRole="button" accessibilityLabel="Camera">
              <IconCamera size={19} color={p.muted} />
            </Press>
          )}
        </View>
        <Press
          {...(isBlank
            ? { onPressIn: props.onMicPressIn, onPressOut: props.onMicPressOut }
            : { onPress: props.onSend })}
          accessibilityRole="button"
          accessibilityLabel={isBlank ? 'Hold to record a voice message' : 'Send'}
          style={[styles.circle, { backgroundColor: p.accent.base }]}
        >
          <Swap
            on={!isBlank}
            off={<IconMic size={19} color={p.onAccent} />}
            onGlyph={<IconSend size={19} color={p.onAccent} />}
          />
        </Press>
      </View>
    </View>
  );
}

/**
 * The row aligns to its end so that the round buttons stay at the bottom while the field grows, up
 * to 120. Box and circles share size.composer, which makes them equally high for one line; as a
 * minimum on the box, it still leaves room for more lines.
 */
const styles = StyleSheet.create({
  column: { gap: space.g8 },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: space.g8 },
  circle: {
    width: size.composer,
    height: size.composer,
    borderRadius: size.composer / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  box: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g8,
    minHeight: size.composer,
    paddingHorizontal: space.g16,
    borderRadius: size.composer / 2,
  },
  field: {
    flex: 1,
    maxHeight: 120,
    paddingVertical: space.g10,
    fontSize: type.body.size,
    ...noRing,
    ...faceOf('400'),
  },
});
