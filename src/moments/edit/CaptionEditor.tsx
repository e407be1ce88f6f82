import { useEffect, useRef } from 'react';
import { StyleSheet, Text, TextInput } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { radius, space } from '@/design/tokens/sizes';
import { growingField } from '@/platform/screen/growingField';
import { movable } from '@/platform/keys/movable';
import { noRing } from '@/ui/parts/noRing';
import type { MomentFont } from '../momentLook';
import type { CaptionPoint } from '../spark';
import { keepOnFrame } from './captionPlace';
import { captionText, useCaptionPlace } from './captionStyle';
import { placeIn } from './cropMath';

/** A caption that is being written stands no lower than this, clear of the keyboard. */
const WRITING_Y = 0.3;
/** What an arrow key or a screen reader moves it by, as a part of the frame. */
const STEP = 0.05;
/** In dp; less is a tap. */
const DRAG_FROM = 6;
/** The field can take the focus once it has been laid out. */
const FOCUS_AFTER_MS = 50;

type Props = {
  text: string;
  at: CaptionPoint;
  frameW: number;
  frameH: number;
  editing: boolean;
  /** Its middle while it is written stands no lower than this, as a part of the frame. */
  clear?: number;
  font: MomentFont;
  maxLength: number;
  onChangeText: (text: string) => void;
  onEdit: () => void;
  onDoneEditing: () => void;
  onMoved: (at: CaptionPoint) => void;
};

/** A caption that can be written by a tap and moved by a drag. */
export function CaptionEditor({ text, at, frameW, frameH, editing, font, maxLength, ...props }: Props) {
  const { c } = useTheme();
  const field = useRef<TextInput>(null);
  const { clear = WRITING_Y, onChangeText, onEdit, onDoneEditing, onMoved } = props;
  const x = at.x;
  const y = editing ? Math.min(WRITING_Y, clear, at.y) : at.y;
  const place = useSharedValue(keepOnFrame({ x, y }));
  const start = useSharedValue({ x, y });
  const size = useSharedValue({ width: 0, height: 0 });
  useEffect(() => place.set(keepOnFrame({ x, y })), [place, x, y]);
  useEffect(() => {
    if (!editing) return;
    const timer = setTimeout(() => field.current?.focus(), FOCUS_AFTER_MS);
    return () => clearTimeout(timer);
  }, [editing]);

  const drag = Gesture.Pan()
    .enabled(!editing)
    .minDistance(DRAG_FROM)
    .onStart(() => {
      'worklet';
      start.set(place.get());
    })
    .onUpdate(({ translationX, translationY }) => {
      'worklet';
      const from = start.get();
      const to = placeIn(from.x * frameW + translationX, from.y * frameH + translationY, frameW, frameH);
      place.set(keepOnFrame(to));
    })
    .onEnd(() => {
      'worklet';
      scheduleOnRN(onMoved, place.get());
    });
  const tap = Gesture.Tap()
    .enabled(!editing)
    .runOnJS(true)
    .onEnd((_, isDone) => isDone && onEdit());
  const placed = useCaptionPlace({ width: frameW, height: frameH }, place, size);
  const written = [captionText(font), styles.text, { color: c['ink.on'] }];
  return (
    <GestureDetector gesture={Gesture.Exclusive(drag, tap)} touchAction="none">
      <Animated.View
        key={editing ? 'field' : 'text'} // a browser draws another element then, which has to be measured anew
        {...(!editing && movable((right, down) => onMoved(keepOnFrame({ x: x + right * STEP, y: y + down * STEP }))))}
        accessible={!editing}
        accessibilityRole={editing ? undefined : 'button'}
        accessibilityLabel={
          editing
            ? undefined
            : text
              ? `Caption: ${text}. Drag to move it, tap to change it.`
              : 'Caption. Tap to write it.'
        }
        onAccessibilityTap={onEdit}
        onLayout={({ nativeEvent: { layout } }) => size.set({ width: layout.width, height: layout.height })}
        style={[
          styles.box,
          { minWidth: frameW * 0.4, maxWidth: frameW * 0.9, backgroundColor: alpha(c['bg.page'], 0.55) },
          placed,
        ]}
      >
        {editing ? (
          <TextInput
            ref={field}
            multiline
            blurOnSubmit
            onSubmitEditing={onDoneEditing}
            value={text}
            onChangeText={onChangeText}
            onBlur={onDoneEditing}
            maxLength={maxLength}
            accessibilityLabel="Caption"
            placeholder="Add a caption"
            placeholderTextColor={alpha(c['ink.on'], 0.7)}
            selectionColor={c['ink.on']}
            style={[growingField, styles.field, written]}
          />
        ) : (
          <Text style={written}>{text || 'Add a caption'}</Text>
        )}
      </Animated.View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  box: {
    position: 'absolute',
    left: 0,
    top: 0,
    paddingHorizontal: space[7],
    paddingVertical: space[3],
    borderRadius: radius.md,
  },
  text: { paddingVertical: space[2], paddingHorizontal: 0 },
  field: {
    ...noRing,
  },
});
