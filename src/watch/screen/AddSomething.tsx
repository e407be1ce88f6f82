/*
 * Shows the field for a video link, with its error, a line on how it will play and the play
 * button. The link and the progress of checking or asking live in the room's stores, so the
 * component keeps no state of its own. Typing and pasting go to the room, which changes the
 * stores, and the new values come back through `useStore`. Pressing play hands over to
 * `room.paste`, which is given no link.
 */
import { StyleSheet, View } from 'react-native';
import { RoomSection } from '@/couples/kit/cards';
import { RoomError } from '@/couples/kit/feedback';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useStore } from '@/store';
import { IconLink } from '@/ui/classic/icons';
import { BigPlay } from '../kit/buttons';
import { LinkField } from '../kit/LinkField';
import { useControlLine } from './useControlLine';
import { useIsTogether, useMayAct, useWatching, useWatchWords } from './WatchContext';

/** Takes the link of something to watch. */
export function AddSomething() {
  const { muted } = useDev2();
  const { room } = useWatching();
  const link = useStore(room.link);
  const isChecking = useStore(room.checking);
  const isAsking = useStore(room.asking);
  const error = useStore(room.error);
  const words = useWatchWords();
  const isTogether = useIsTogether();
  const mayAct = useMayAct();
  // When there is a control line, it takes the place of the usual words on whom the video plays
  // for.
  const controlLine = useControlLine();
  // Either step blocks both pasting and playing, so a second request can't be started from here
  // while one is under way.
  const isBusy = isChecking || isAsking;
  // A link of nothing but spaces counts as empty. Without the right to act the button stays
  // disabled, but the link can still be typed.
  const isReady = link.trim() !== '' && !isBusy && mayAct;
  // `void` drops the result, so nothing here waits for it; what went wrong is shown from
  // `room.error`.
  const play = () => void room.paste();
  return (
    <View>
      <RoomSection title="Add something" />
      <View style={styles.parts}>
        <LinkField
          glyph={<IconLink size={16} color={muted} />}
          input={{
            value: link,
            onChangeText: room.setLink,
            placeholder: 'Paste a video link',
            accessibilityLabel: 'Video link',
            autoCapitalize: 'none',
            autoCorrect: false,
            inputMode: 'url',
            returnKeyType: 'go',
            // The keyboard's go key works even while the button is disabled, so the same condition
            // has to be checked again.
            onSubmitEditing: () => isReady && play(),
          }}
          onPaste={() => void room.pasteFromClipboard()}
          pasteLabel={isChecking ? 'Checking…' : isAsking ? 'Asking…' : 'Paste'}
          pasteDisabled={isBusy}
          error={error !== null}
        />
        {error !== null && <RoomError>{error}</RoomError>}
        <View style={styles.row}>
          <DText s="body.sm" color={muted} style={styles.line}>
            {controlLine ?? words.modeLine(!isTogether)}
          </DText>
          <BigPlay label={isTogether ? words.playWith : 'Play on my own'} disabled={!isReady} onPress={play} />
        </View>
      </View>
    </View>
  );
}

/**
 * `flex: 1` with `minWidth: 0` lets the text shrink and wrap, so a long line doesn't push the
 * button out of the row.
 */
const styles = StyleSheet.create({
  parts: { gap: space.g12, marginTop: space.g10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.g16 },
  line: { flex: 1, minWidth: 0 },
});
