/*
 * Draws the bar for writing: a hint, the attach button and a box with the field and its buttons.
 * `useComposer` holds the state and decides which buttons show, and the parts here only draw it
 * and pass presses back. The recording's gesture runs through it all: while it isn't idle, a row
 * with the time lies over the field, and the microphone swells as long as it is held.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, radius, slopFor, space } from '@/design/tokens/sizes';
import { type as textStyles } from '@/design/tokens/typeScale';
import { faceOf } from '@/design/type/face';
import { Text } from '@/design/type/Text';
import { keepFocus } from '@/platform/keys/keyboard';
import { ActionChip } from '@/ui/classic/ActionChip';
import { IconButton } from '@/ui/classic/IconButton';
import { Plus } from '@/ui/classic/signs';
import { IconCamera, IconMic } from '@/ui/dev2/icons';
import { IconKeyboard, IconSendUp, IconSmile } from '../compose/composerIcons';
import type { ComposerProps } from '../compose/composerProps';
import { MessageField } from '../compose/MessageField';
import { MicHold } from '../compose/MicHold';
import type { Recording } from '../compose/recording';
import { useComposer } from '../compose/useComposer';
import { useRecordingRow } from '../compose/useRecordingRow';

/**
 * With `voice` the microphone is held and the recording runs in this bar. Without it, the
 * microphone is a plain button that calls `onMic`.
 */
type Props = ComposerProps & {
  /** Begins a recording that happens elsewhere. It counts where there is no `voice`. */
  onMic?: () => void;
};

/**
 * Shared by the plain icons in the box, so that they keep one size and stroke when one takes the
 * place of another.
 */
const glyph = { size: icon.md, strokeWidth: 1.7 };

/** Where messages are written and voice notes recorded, in the classic look. */
export function Composer(props: Props) {
  const { onAttach, onCamera, onMic, voice, expressions, bottom } = props;
  const composer = useComposer(props);
  // `idle` shows the field alone, `holding` the hint for sliding and the swollen microphone, and
  // `locked` a button for cancelling in place of the hint.
  const { recording, gesture } = composer;
  const insets = useSafeAreaInsets();
  const { c } = useTheme();
  const ink = c['text.muted'];
  // The end of the box holds one of three things: the send button if `showsSend` is set, else the
  // microphone to hold if there is `voice`, else the one to press. The field stays mounted under
  // the recording row, as taking it out would lose its native state. A `bottom` of 0 counts as
  // given, and only a missing one falls back to the safe area.
  return (
    <View
      {...keepFocus}
      style={[styles.bar, { backgroundColor: c['bg.page'], paddingBottom: bottom ?? insets.bottom + space[6] }]}
    >
      {composer.hint && (
        <Text italic variant="micro" color={c['text.faint']} accessibilityLiveRegion="polite" style={styles.hint}>
          {composer.hint}
        </Text>
      )}
      <View style={styles.row}>
        {onAttach && (
          <IconButton
            icon={Plus}
            size="compact"
            variant="outline"
            tone="muted"
            accessibilityLabel="Attach a photo, video or document"
            onPress={onAttach}
            style={styles.attach}
          />
        )}
        <View style={[styles.box, { borderColor: c.rule, backgroundColor: c['bg.raised'] }]}>
          {composer.showsExpressions && expressions && (
            <Glyph label={expressions.open ? 'Keyboard' : 'Emoji, stickers and GIFs'} onPress={composer.switchKeyboard}>
              {expressions.open ? <IconKeyboard {...glyph} color={ink} /> : <IconSmile {...glyph} color={ink} />}
            </Glyph>
          )}
          {composer.showsExpressions && !expressions && (
            <Glyph label="Emoji" onPress={composer.switchKeyboard}>
              <IconSmile {...glyph} color={ink} />
            </Glyph>
          )}
          <View style={styles.writing}>
            <MessageField
              field={composer.field}
              placeholder={
                <Text color={c['text.faint']} numberOfLines={1} maxFontSizeMultiplier={1.25}>
                  Write a message
                </Text>
              }
              selectionColor={c.gold}
              style={[styles.input, { color: c['text.primary'] }]}
            />
            {gesture !== 'idle' && <RecordingRow recording={recording} isLocked={gesture === 'locked'} />}
          </View>
          {composer.showsCamera && (
            <Glyph label="Take a photo" onPress={onCamera}>
              <IconCamera {...glyph} color={ink} />
            </Glyph>
          )}
          {composer.showsSend && (
            <IconButton
              icon={IconSendUp}
              size="compact"
              variant="outline"
              tone="accent"
              accessibilityLabel="Send"
              onPress={composer.send}
            />
          )}
          {!composer.showsSend && voice && (
            <View style={styles.end}>
              <MicHold recording={recording} hitSlop={8}>
                <Mic isHeld={gesture === 'holding'} />
              </MicHold>
            </View>
          )}
          {!composer.showsSend && !voice && (
            <Glyph label="Record a voice note" onPress={onMic}>
              <IconMic {...glyph} color={ink} />
            </Glyph>
          )}
        </View>
      </View>
    </View>
  );
}

/**
 * An icon button as wide as the microphone and as high as one line of the box. `hitSlop` widens
 * the area for the finger without moving its neighbours. The label is needed because an icon has
 * no text for screen readers.
 */
function Glyph({ label, onPress, children }: { label: string; onPress?: () => void; children: ReactNode }) {
  return (
    <PressScale
      onPress={onPress}
      hitSlop={slopFor(MIC)}
      accessibilityRole="button"
      accessibilityLabel={label}
      style={styles.end}
    >
      {children}
    </PressScale>
  );
}

/**
 * Only draws the microphone. The touches belong to the `MicHold` around it, so this must not
 * become a button of its own.
 */
function Mic({ isHeld }: { isHeld: boolean }) {
  const { c } = useTheme();
  // `held` comes after `mic` so that its larger width and height win. When it isn't held, the
  // entry is false, which a style list skips.
  return (
    <View style={[styles.mic, isHeld && [styles.held, { borderColor: c.gold, backgroundColor: c['gold.wash'] }]]}>
      <IconMic {...glyph} color={c[isHeld ? 'gold.text' : 'text.muted']} />
    </View>
  );
}

/**
 * Lies over the field while a voice note is recorded. Once locked, the recording goes on without
 * the finger, so a button has to offer what sliding did before.
 */
function RecordingRow({ recording, isLocked }: { recording: Recording; isLocked: boolean }) {
  const { c } = useTheme();
  // `timer` and `fitting` are props to spread, while `slid` is a style. It goes last in the hint's
  // list, so that it wins over the resting style.
  const { time, timer, slideHint, slid, fitting } = useRecordingRow(recording);
  return (
    <View style={styles.recording}>
      <View {...timer} style={styles.timer}>
        <View style={[styles.dot, { backgroundColor: c.rust }]} />
        <Text variant="meta" color={c['gold.text']} tabular>
          {time}
        </Text>
      </View>
      {isLocked ? (
        <ActionChip label="Cancel" tone="quiet" accessibilityLabel="Cancel recording" onPress={recording.cancel} />
      ) : (
        <View style={styles.slideRoom}>
          <Text italic variant="micro" color={c['text.faint']} {...fitting} style={[styles.slideHint, slid]}>
            {slideHint}
          </Text>
        </View>
      )}
    </View>
  );
}

/**
 * The side of the microphone at rest and the width of each icon's place. It can stand below the
 * components, which read it when they are drawn, but has to stay above `styles`, which needs it at
 * once.
 */
const MIC = 28;
/**
 * The height of one line of the box. The field is at least this high and the icons exactly so. As
 * the box aligns to its bottom, they stay beside the last line when the text grows.
 */
const LINE = control.iconButtonCompact;
/**
 * Taken from the body text so that what is typed has the same measure as the placeholder over it.
 */
const { size: fontSize, lineHeight } = textStyles.body;

/**
 * Two sums keep the box steady. Its vertical padding gives up the width of the border, so both
 * together come to `space[3]`. The held microphone has a negative margin that takes back what it
 * grows: if `touchMin` were 44, the margin would be (28 - 44) / 2 = -8 on each side, and 44 - 16
 * leaves the same 28 in the row.
 */
const styles = StyleSheet.create({
  bar: { paddingTop: space[5], paddingHorizontal: space[10] },
  hint: { paddingTop: space[3], paddingBottom: space[5], textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: space[5] },
  attach: { marginBottom: space[3] },
  box: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: space[5],
    minHeight: 48,
    paddingLeft: space[9],
    paddingRight: space[3],
    paddingVertical: space[3] - control.hairline,
    borderWidth: control.hairline,
    borderRadius: radius.sheet,
  },
  writing: { flex: 1, minWidth: 0, minHeight: LINE, justifyContent: 'center' },
  input: { maxHeight: 96, fontSize, lineHeight, ...faceOf('400') },
  end: { width: MIC, height: LINE, alignItems: 'center', justifyContent: 'center' },
  mic: { width: MIC, height: MIC, alignItems: 'center', justifyContent: 'center' },
  held: {
    width: control.touchMin,
    height: control.touchMin,
    margin: (MIC - control.touchMin) / 2, // it grows over its neighbours
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
  recording: {
    position: 'absolute',
    inset: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space[5],
  },
  timer: { flexDirection: 'row', alignItems: 'center', gap: space[4] },
  dot: { width: 9, height: 9, borderRadius: radius.full },
  slideRoom: { flex: 1, minWidth: 0, marginRight: space[4], overflow: 'hidden' }, // the hint goes under the time
  slideHint: { textAlign: 'right' },
});
