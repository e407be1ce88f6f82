/*
 * Lays out the camera screen: the live picture, a clock for videos, the shutter, the gallery and
 * the flip button. useMomentCamera holds the state of taking and recording, and this component
 * passes it the presses and the camera's ready event. Access comes first: while the answer is open
 * a waiting line is shown, and after a refusal a way to the settings. The shutter works only once
 * access is given and the camera has reported that it is ready, but the gallery needs neither.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { VIDEO_MAX_SECONDS } from '@/backend/models/momentLimits';
import { minuteClock } from '@/clock';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Camera } from '@/platform/pictures/camera';
import { systemScreens } from '@/platform/device/systemScreens';
import { ActionChip } from '@/ui/classic/ActionChip';
import { Button } from '@/ui/classic/Button';
import { IconButton } from '@/ui/classic/IconButton';
import { IconClose, IconFlip } from '@/ui/dev2/icons';
import { useAccess } from '@/ui/useAccess';
import { type CameraResult, useMomentCamera } from './useMomentCamera';

/**
 * The shutter's outer width in dp; half of it as the radius makes a circle. The square shown while
 * recording is 76 / 2.6, about 29 dp wide, inside the same ring.
 */
const SHUTTER = 76;

type Props = {
  kind: 'photo' | 'video';
  onDone: (result: CameraResult) => void;
  onClose: () => void;
  /**
   * Gets a whole sentence, ready to be shown to the user.
   */
  onRefused: (sentence: string) => void;
};

/** Takes or picks a photo or a video for a moment. Covers the composer, which closes it. */
export function MomentCamera({ kind, onClose, ...results }: Props) {
  const { c } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const mayUse = useCameraAsked();
  // Nothing sets this back, so after a failure the message takes the camera's place until the
  // screen is opened again.
  const [hasFailed, setFailed] = useState(false);
  const [facing, setFacing] = useState<'back' | 'front'>('back');
  // `results` carries onDone and onRefused on to the hook, which calls them. `isOn` decides
  // whether anything is mounted behind the controls: when it is false, neither the camera nor the
  // message is drawn. The handlers for the buttons are gathered in `act`.
  const { camera, isOn, isReady, isBusy, isRecording, elapsed, isMuted, isSilent, ...act } = useMomentCamera({
    kind,
    ...results,
  });
  // Null, the open question, counts as no here, so the camera is not mounted before the user has
  // agreed.
  const isAllowed = mayUse === true && !hasFailed;
  // Also decides whether the shutter is dimmed. Being busy disables it without dimming it, so it
  // doesn't flicker with each press.
  const isUsable = isAllowed && isReady;
  return (
    <View style={[StyleSheet.absoluteFill, { backgroundColor: c['bg.page'] }]}>
      {!isOn ? null : isAllowed ? (
        <Camera
          ref={camera}
          facing={facing}
          kind={kind}
          muted={isMuted}
          onReady={act.onReady}
          onFailed={() => setFailed(true)}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <NoCamera kind={kind} isRefused={mayUse !== null} />
      )}
      <View style={[styles.top, { paddingTop: top + space[4] }]}>
        <IconButton icon={IconClose} lifted accessibilityLabel="Close the camera" onPress={onClose} />
        {kind === 'video' && (
          <View aria-live="polite" style={[styles.timer, { backgroundColor: alpha(c['bg.page'], 0.6) }]}>
            <Text variant="label" tabular color={isRecording ? c.rust : c['ink.on']}>
              {`${minuteClock(Math.min(59, elapsed))} / ${minuteClock(VIDEO_MAX_SECONDS)}`}
            </Text>
          </View>
        )}
      </View>
      <View style={[styles.foot, { paddingBottom: bottom + space[11] }]}>
        <Text variant="meta" color={c['ink.on']} style={styles.hint}>
          {isAllowed && kind === 'video' && hintFor(isSilent, isRecording)}
        </Text>
        <View style={styles.row}>
          <View style={styles.side}>
            <ActionChip label="Gallery" tone="quiet" onPress={act.gallery} />
          </View>
          <PressScale
            accessibilityRole="button"
            accessibilityLabel={
              kind === 'photo' ? 'Take the photo' : isRecording ? 'Stop recording' : 'Start recording'
            }
            disabled={!isUsable || isBusy}
            onPress={act.press}
            onLongPress={kind === 'video' ? act.hold : undefined}
            onPressOut={act.letGo}
            style={[styles.shutter, { borderColor: c['ink.on'] }, !isUsable && styles.dimmed]}
          >
            <View
              style={[
                isRecording ? styles.square : styles.disc,
                { backgroundColor: kind === 'video' ? c.rust : c['ink.on'] },
              ]}
            />
          </PressScale>
          <View style={[styles.side, styles.atEnd]}>
            <IconButton
              icon={IconFlip}
              accessibilityLabel="Flip the camera"
              disabled={isRecording}
              onPress={() => setFacing(facing === 'back' ? 'front' : 'back')}
              style={[styles.flip, { backgroundColor: alpha(c['bg.page'], 0.6) }]}
            />
          </View>
        </View>
      </View>
    </View>
  );
}

function hintFor(isSilent: boolean, isRecording: boolean) {
  // Comes first, so the warning stays up during the recording as well, while the hint on how to
  // start goes away then.
  if (isSilent) return 'No microphone, so this video will have no sound.';
  return isRecording ? null : 'Tap to start and stop, or hold';
}

/** Whether the camera may be used; null until the user has said so. Asks once when the screen opens. */
function useCameraAsked(): boolean | null {
  const { access, ask } = useAccess('camera');
  const [isAnswered, setAnswered] = useState(false);
  // An effect event sees the latest `access` without being a dependency. If the effect depended on
  // `access` itself, the user's answer would run it again.
  const askOnce = useEffectEvent(async () => {
    // Asks only where the system would still put the question. Otherwise this ends at once, and an
    // earlier refusal counts as the answer.
    if (access && !access.granted && access.mayAsk) await ask();
  });
  const isKnown = access !== null;
  useEffect(() => {
    // Set after the question is closed, whatever the answer was. What the answer was is read from
    // `access` below.
    if (isKnown) void askOnce().then(() => setAnswered(true));
  }, [isKnown]);
  // A grant gives true at once. Without one the result is null until the question has been
  // answered, so the refusal message doesn't appear behind the system's dialog, and false after
  // that. Should `access` show a grant later on, this turns true.
  return access?.granted || isAnswered ? access?.granted === true : null;
}

/**
 * Fills the camera's place with one of two messages. It also stands in for a camera that was
 * allowed but failed, since the parent then passes `isRefused` as true.
 */
function NoCamera({ kind, isRefused }: { kind: Props['kind']; isRefused: boolean }) {
  const { c } = useTheme();
  if (!isRefused) {
    return (
      <View style={styles.message}>
        <Text variant="meta" color={c['text.faint']}>
          Opening the camera…
        </Text>
      </View>
    );
  }
  return (
    <View style={styles.message}>
      <Text style={styles.centred}>
        {`Velmora can't use your camera. Allow it in settings to take a ${kind} here, or choose one from your gallery.`}
      </Text>
      <Button kind="secondary" label="Open settings" onPress={() => systemScreens.openAppSettings()} />
    </View>
  );
}

/**
 * Both `side` boxes share the row's free width equally, which keeps the shutter in the middle
 * although the gallery chip and the flip button differ in width.
 */
const styles = StyleSheet.create({
  message: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space[9], paddingHorizontal: space.gutter },
  centred: { textAlign: 'center' },
  top: {
    position: 'absolute',
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: space.gutter,
  },
  timer: { paddingHorizontal: space[7], paddingVertical: space[3], borderRadius: radius.full },
  foot: { position: 'absolute', left: 0, right: 0, bottom: 0, gap: space[9], paddingHorizontal: space.gutter },
  hint: { textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'center' },
  side: { flex: 1, alignItems: 'flex-start' },
  atEnd: { alignItems: 'flex-end' },
  flip: { width: 48, height: 48 },
  shutter: {
    width: SHUTTER,
    height: SHUTTER,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 4 * control.hairline,
    borderRadius: SHUTTER / 2,
  },
  dimmed: { opacity: 0.5 },
  disc: { width: 60, height: 60, borderRadius: 30 },
  square: { width: SHUTTER / 2.6, height: SHUTTER / 2.6, borderRadius: radius.sm },
});
