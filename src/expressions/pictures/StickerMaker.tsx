/*
 * Lets the user pick a photo, choose a shape, add an optional label and save the result as a
 * sticker. The photo library opens as soon as this is mounted, and the picked uri feeds both the
 * preview and the save. Saving goes through addToTray, and the finished item is handed to onMade;
 * closing is left to the parent. Trouble, whether from picking or saving, ends up in one message
 * line above the buttons.
 */
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, type TextInput, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { pickFromLibrary } from '@/backend/media/photoPicking';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { faceOf } from '@/design/type/face';
import { Text } from '@/design/type/Text';
import { AsyncButton, Button } from '@/ui/classic/Button';
import { Chip } from '@/ui/classic/Chip';
import { TextField } from '@/ui/parts/TextField';
import type { StickerShape } from '../expression';
import { EXPRESSION } from '../expressionSizes';
import { useFieldFocus } from '../useFieldFocus';
import { STICKER_LABEL_MAX, StickerRefused } from './stickerImage';
import { StickerPhoto } from './StickerPhoto';
import { addToTray, type TrayItem } from './tray';

const PREVIEW = 0.62 * EXPRESSION.makerPreview;

type Props = {
  height: number;
  onClose: () => void;
  onMade: (item: TrayItem) => void;
  /** Whether the label is being written, perhaps with a keyboard that needs room. */
  onWriting: (on: boolean) => void;
};

/** Makes a sticker from a photo, which it asks for at once. */
export function StickerMaker({ height, onClose, onMade, onWriting }: Props) {
  const { c } = useTheme();
  // Null until a photo has been picked. Meanwhile a blank square stands in for the preview and the
  // save button is disabled.
  const [photo, setPhoto] = useState<string | null>(null);
  const [shape, setShape] = useState<StickerShape>('circle');
  const [label, setLabel] = useState('');
  const [message, setMessage] = useState('');
  // The two refs work together: when the scroll area is laid out anew, as when its height changes,
  // and the field has the focus, it scrolls to its end. The field comes last in there, so it stays
  // in view while it is being written in.
  const scroll = useRef<ScrollView>(null);
  const field = useRef<TextInput>(null);
  // Spread onto the field below; this is how the parent hears through onWriting that the label is
  // being written.
  const focus = useFieldFocus(onWriting);

  // Sees the photo as it was in the render that called it, which decides what happens when the
  // user comes back without a choice.
  const pick = () =>
    pickFromLibrary('square').then((picked) => {
      // There are three outcomes. A photo replaces the one before; a denial keeps the maker open
      // and says why; anything else closes the maker if there was no photo yet, and otherwise
      // leaves the earlier one in place.
      if ('uri' in picked) setPhoto(picked.uri);
      else if ('denied' in picked) setMessage('Allow access to your photos to make a sticker.');
      else if (!photo) onClose();
    });
  // The void makes the effect return nothing; otherwise React would be given a promise where it
  // expects a cleanup function. The empty list keeps it to the mount, so later renders don't open
  // the library again.
  useEffect(() => void pick(), []);

  // Clears the message first, so that an earlier denial or failed save doesn't stay beside a new
  // photo.
  function pickAnother() {
    setMessage('');
    void pick();
  }

  // Answers true when the sticker was added and false when it wasn't. Errors are caught here, so
  // the button gets an answer and not a rejection.
  async function save() {
    // The button is disabled without a photo already; this also narrows the type for the call
    // below.
    if (!photo) return false;
    setMessage('');
    try {
      // onMade runs only after the sticker has been added, and gets the item that addToTray
      // returned, not the local photo. On failure the photo, shape and label are kept, so the user
      // can press save again.
      onMade(await addToTray({ uri: photo, shape, label }));
      return true;
    } catch (error) {
      // Refusals are reported as well as unexpected errors.
      report(error, 'stickers.make');
      // A StickerRefused brings its own wording for the user. The message of any other error is
      // not used here; a general sentence takes its place.
      const why = error instanceof StickerRefused ? error.message : "That sticker wasn't saved. Try again.";
      setMessage(humanError(error, why));
      return false;
    }
  }

  // The message and the buttons stand outside the scroll area, so they stay in reach when the
  // height given is small and the content has to scroll.
  return (
    <View style={{ height }}>
      <ScrollView
        ref={scroll}
        keyboardShouldPersistTaps="handled"
        onLayout={() => field.current?.isFocused() && scroll.current?.scrollToEnd()}
        contentContainerStyle={styles.content}
      >
        <Text variant="kicker" color={c['text.faint']} accessibilityRole="header">
          Make a sticker
        </Text>
        <View style={styles.sticker}>
          {photo ? (
            <View accessible accessibilityRole="image" accessibilityLabel="Your sticker, as it will look">
              <StickerPhoto uri={photo} shape={shape} size={PREVIEW} />
            </View>
          ) : (
            <StickerPhoto uri={null} shape="square" size={PREVIEW} />
          )}
          <View style={styles.chips}>
            <Chip label="Circle" selected={shape === 'circle'} onPress={() => setShape('circle')} />
            <Chip label="Square" selected={shape === 'square'} onPress={() => setShape('square')} />
            <Chip label="Another photo" onPress={pickAnother} />
          </View>
        </View>
        <TextField
          ref={field}
          look={{
            box: [styles.field, { borderColor: c.rule }],
            focused: { borderColor: c.gold },
            text: [styles.input, { color: c['text.primary'] }],
            placeholder: c['text.muted'],
            cursor: c.gold,
            selection: c.gold,
          }}
          label="What the sticker shows, for screen readers"
          placeholder="What it shows (for screen readers, optional)"
          value={label}
          maxLength={STICKER_LABEL_MAX}
          onChangeText={setLabel}
          {...focus}
        />
      </ScrollView>
      {message !== '' && (
        <Text variant="body.sm" color={c['text.muted']} accessibilityLiveRegion="polite" style={styles.message}>
          {message}
        </Text>
      )}
      <View style={styles.buttons}>
        <Button kind="secondary" label="Cancel" onPress={onClose} style={styles.button} />
        <AsyncButton label="Save sticker" disabled={!photo} onPress={save} style={styles.button} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space[4],
    paddingHorizontal: space[9],
    paddingVertical: space[2],
  },
  /** Side by side, or the field below would not fit on the panel. */
  sticker: { flexDirection: 'row', alignItems: 'center', gap: space[9] },
  chips: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  field: {
    alignSelf: 'stretch',
    minHeight: control.touchMin,
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
  input: { paddingHorizontal: space[9], paddingVertical: 0, fontSize: 14, ...faceOf('400') },
  message: { paddingHorizontal: space[9], paddingTop: space[3], textAlign: 'center' },
  buttons: {
    flexDirection: 'row',
    gap: 9,
    paddingHorizontal: space[9],
    paddingTop: space[3],
    paddingBottom: space[4],
  },
  button: { flex: 1 },
});
