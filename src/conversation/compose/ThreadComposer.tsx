/*
 * Lays out the bar at the foot of a chat and draws the state that useComposer gives it, holding
 * none of its own. From left to right stand the attach button, the box with the text field, and
 * either "Send" or the microphone. While a gesture is going on, the recording's row lies over the
 * field, which stays mounted below it. The recording belongs to the composer and not to the
 * microphone button, so it lives on when a locked one puts "Send" in that button's place.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { Press, Pulse } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { type as textStyles } from '@/design/tokens/dev2Type';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { keepFocus } from '@/platform/keys/keyboard';
import { IconButton } from '@/ui/dev2/IconButton';
import { IconCamera, IconMic, IconPlus, IconSend } from '@/ui/dev2/icons';
import { IconKeyboard, IconSmile } from './composerIcons';
import type { ComposerProps } from './composerProps';
import { MessageField } from './MessageField';
import { MicHold } from './MicHold';
import type { Recording } from './recording';
import { useComposer } from './useComposer';
import { useRecordingRow } from './useRecordingRow';

type Props = ComposerProps & { placeholder: string };

/**
 * IconSmile and IconKeyboard bring the same 20 with them, so they aren't given it here.
 */
const GLYPH = 20;

/** Where messages are written and voice notes recorded, at the foot of a chat. */
export function ThreadComposer({ placeholder, ...props }: Props) {
  // A given bottom replaces the whole margin: with 10 the padding is 10, without it and with an
  // inset of 34 it is 44. A 0 counts as given, since ?? passes over null and undefined alone.
  const { onAttach, onCamera, expressions, bottom } = props;
  const composer = useComposer(props);
  // The gesture picks the look: idle shows no recording row, holding shows the slide hint and a
  // grown microphone, locked shows "Cancel" in place of the hint.
  const { recording, gesture } = composer;
  const insets = useSafeAreaInsets();
  // In a room the box is a plain raised surface. Elsewhere it also has glass, as its first child,
  // so that the field and the icons are drawn over it.
  const p = useDev2();
  return (
    <View
      {...keepFocus}
      style={[styles.bar, backgroundImage(gradient.fade(p, 30)), { paddingBottom: bottom ?? insets.bottom + 10 }]}
    >
      {composer.hint && (
        <DText s="meta" color={p.muted} accessibilityLiveRegion="polite" style={styles.hint}>
          {composer.hint}
        </DText>
      )}
      <View style={styles.row}>
        {onAttach && (
          <IconButton
            label="Attach a photo, video or document"
            size={size.composer}
            bordered={false}
            onPress={onAttach}
          >
            <IconPlus size={GLYPH} color={p.text} />
          </IconButton>
        )}
        <View style={[styles.box, { backgroundColor: p.room ? p.raised : p.fill }]}>
          {!p.room && <GlassBackdrop radius={radius.lg} />}
          <View style={styles.writing}>
            <MessageField
              field={composer.field}
              placeholder={
                <DText color={p.muted} numberOfLines={1} maxFontSizeMultiplier={1.25}>
                  {placeholder}
                </DText>
              }
              selectionColor={p.accent.base}
              style={[styles.input, { color: p.text }]}
            />
            {gesture !== 'idle' && <RecordingRow recording={recording} isLocked={gesture === 'locked'} />}
          </View>
          {composer.showsCamera && (
            <Glyph label="Take a photo" onPress={onCamera}>
              <IconCamera size={GLYPH} color={p.muted} />
            </Glyph>
          )}
          {composer.showsExpressions && (
            <Glyph
              label={expressions?.open ? 'Keyboard' : 'Emoji, stickers and GIFs'}
              onPress={composer.switchKeyboard}
            >
              {expressions?.open ? <IconKeyboard color={p.muted} /> : <IconSmile color={p.muted} />}
            </Glyph>
          )}
        </View>
        {composer.showsSend ? (
          <IconButton label="Send" accent size={size.composer} onPress={composer.send}>
            <IconSend size={GLYPH} color={p.onAccent} />
          </IconButton>
        ) : (
          <MicHold recording={recording}>
            <Mic isHeld={gesture === 'holding'} />
          </MicHold>
        )}
      </View>
    </View>
  );
}

/**
 * A small button inside the box. It is 32 wide and asks for 6 more on both sides, so a finger has
 * 44 to aim at.
 */
function Glyph({ label, onPress, children }: { label: string; onPress?: () => void; children: ReactNode }) {
  return (
    <Press onPress={onPress} hitSlop={6} accessibilityRole="button" accessibilityLabel={label} style={styles.glyph}>
      {children}
    </Press>
  );
}

/**
 * Draws the microphone and leaves the touches to the MicHold around it. The pulse comes first so
 * that it lies behind the disc, and holding scales both by a transform, which doesn't move the
 * rest of the row.
 */
function Mic({ isHeld }: { isHeld: boolean }) {
  const p = useDev2();
  return (
    <View style={[styles.mic, isHeld && styles.held]}>
      {isHeld && <Pulse size={size.composer} />}
      <View style={[styles.mic, { backgroundColor: isHeld ? p.accent.base : p.room ? p.fillStrong : p.fill }]}>
        <IconMic size={GLYPH} color={isHeld ? p.onAccent : p.text} />
      </View>
    </View>
  );
}

/**
 * Covers the field without adding to the height of the box. A finger that holds can slide to
 * cancel, so it gets the hint; once locked no finger is there to slide, so a button takes over.
 */
function RecordingRow({ recording, isLocked }: { recording: Recording; isLocked: boolean }) {
  const p = useDev2();
  const { time, timer, slideHint, slid, fitting } = useRecordingRow(recording);
  return (
    <View style={styles.recording}>
      <View {...timer} style={styles.timer}>
        <View style={[styles.dot, { backgroundColor: p.warning }]} />
        <DText tabular>{time}</DText>
      </View>
      {isLocked ? (
        <Press
          onPress={recording.cancel}
          hitSlop={12}
          accessibilityRole="button"
          accessibilityLabel="Cancel recording"
          style={styles.cancel}
        >
          <DText s="label" color={p.accent.text} numberOfLines={1} maxFontSizeMultiplier={1.5}>
            Cancel
          </DText>
        </Press>
      ) : (
        <View style={styles.slideRoom}>
          <DText s="small" color={p.muted} {...fitting} style={[styles.slideHint, slid]}>
            {slideHint}
          </DText>
        </View>
      )}
    </View>
  );
}

/**
 * MessageField writes in a bare TextInput and not in a DText, so size, line height and face are
 * given to it by hand.
 */
const { size: fontSize, lineHeight } = textStyles.body;

/**
 * In the row and the box, flex-end keeps the buttons at the last line while the field grows, up to
 * its maxHeight of 120. A minWidth of 0 lets the box and the text shrink below the width of their
 * content, which could otherwise push the buttons out.
 */
const styles = StyleSheet.create({
  bar: { gap: space.g6, paddingTop: space.g10, paddingHorizontal: space.g14 },
  hint: { textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: space.g8 },
  box: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'flex-end',
    minHeight: size.composer,
    paddingLeft: space.g14,
    paddingRight: space.g6,
    borderRadius: radius.lg,
    overflow: 'hidden',
  },
  writing: { flex: 1, minWidth: 0, minHeight: size.composer, paddingVertical: space.g2, justifyContent: 'center' },
  input: { maxHeight: 120, paddingVertical: space.g5, fontSize, lineHeight, ...faceOf('400') },
  glyph: { width: 32, height: size.composer, alignItems: 'center', justifyContent: 'center' },
  mic: {
    width: size.composer,
    height: size.composer,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  held: { transform: [{ scale: 1.15 }] },
  recording: {
    position: 'absolute',
    inset: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.g10,
  },
  timer: { flexDirection: 'row', alignItems: 'center', gap: space.g8 },
  dot: { width: 9, height: 9, borderRadius: radius.pill },
  slideRoom: { flex: 1, minWidth: 0, marginRight: space.g6, overflow: 'hidden' }, // the hint goes under the time
  slideHint: { textAlign: 'right' },
  cancel: { paddingHorizontal: space.g6, marginRight: space.g8 },
});
