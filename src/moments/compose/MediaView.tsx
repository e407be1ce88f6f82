/*
 * Draws the full page on which a photo or video is made ready to share: the picture lies at the
 * back, the controls stand over it in a column that the keyboard lifts, the caption lies over
 * those, and the crop frame comes last. What was picked, said and opened lives in the composer,
 * whose stores are read at the top and passed down; presses, taps and drags go back through the
 * composer's methods. The page itself keeps two measurements, its own size and the place of the
 * free middle. They turn a tap into a caption place and decide when controls must make room.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CAPTION_MAX } from '@/backend/models/momentLimits';
import { PressScale } from '@/design/motion/classic/PressScale';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { Reach } from '@/platform/keys/reach';
import { useStore } from '@/store';
import { ActionChip } from '@/ui/classic/ActionChip';
import { IconButton } from '@/ui/classic/IconButton';
import { Said } from '@/ui/classic/Said';
import { IconCamera, IconClose, IconSend, IconVideo } from '@/ui/dev2/icons';
import { RoundButton } from '@/ui/parts/RoundButton';
import { CaptionEditor } from '../edit/CaptionEditor';
import { CropFrame } from '../edit/CropFrame';
import { placeIn } from '../edit/cropMath';
import { TrimBar } from '../edit/TrimBar';
import { needsTrim } from '../edit/trimRules';
import type { Composer } from './composer';
import { CAPTION_START, type ComposerState } from './composerState';
import { FontPill } from './FontPill';
import { KindPill } from './KindPill';
import { useTight } from './useTight';
import { VideoPreview } from './VideoPreview';

type Props = {
  composer: Composer;
  canCut: boolean;
  /** Whom the moment is for, in a few words. */
  audience: string;
  onClose: () => void;
};

/** A photo or a video, with what is said on it and who sees it. */
export function MediaView({ composer, canCut, audience, onClose }: Props) {
  const { c } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  // Read once here and handed to Foot and Crop, so in one render all of them work from the same
  // state.
  const state = useStore(composer.state);
  const text = useStore(composer.text);
  // Zero until the first layout. The caption and the cropped video wait for a width above zero,
  // because both are placed by this size.
  const [frame, setFrame] = useState({ width: 0, height: 0 });
  // Until it is laid out the middle counts as endlessly high rather than as having no room. Its y
  // is measured from its parent and is needed to place taps.
  const [middle, setMiddle] = useState({ y: 0, height: Infinity });
  // Judged by the height left between head and foot. When tight, the kind pill, trim bar, chips
  // and audience button go, while close, font, messages and share stay. What goes gives its height
  // back to the middle, which is then measured again, so a change to what is hidden also changes
  // the number this is judged by.
  const isTight = useTight(middle.height);
  const { kind, photo, video, captionAt, isWriting, font, open } = state;
  // Looks at the current kind alone: a photo picked earlier doesn't count once the kind is video.
  // Any kind but photo takes the video branch.
  const isPicked = (kind === 'photo' ? photo : video) !== null;
  // A caption exists once it has a place, even with no words yet, or once there are words without
  // a place. In the second case the editor falls back to CAPTION_START. Spaces alone, without a
  // place, don't count.
  const hasCaption = isPicked && (captionAt !== null || text.trim() !== '');
  // The callback runs on the JS thread because it calls the composer and reads values of this
  // render. The gesture is off until there is a picture, and while the caption is being written,
  // so a tap then doesn't place it anew.
  const tap = Gesture.Tap()
    .runOnJS(true)
    .enabled(isPicked && !isWriting)
    .onEnd(({ x, y }, isDone) => {
      // onEnd also runs for a tap that failed, hence the check. The tap is measured from the top
      // of the middle, but the caption is placed in the whole frame, so the middle's offset is
      // added: a tap 100 down in a middle that starts at 120 counts as 220.
      if (isDone) composer.placeCaption(placeIn(x, y + middle.y, frame.width, frame.height));
    });
  // The order here is the stacking order. A video is keyed by its uri, so another video gets a new
  // preview and player, and it pauses while anything is open over the page. The lift's key changes
  // when the camera opens and again when it closes, which mounts head, middle and foot afresh each
  // time. Crop stands outside Reach because Reach is told that it is not in front while something
  // is open.
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => setFrame({ width: layout.width, height: layout.height })}
      style={[styles.whole, { backgroundColor: c['bg.page'] }]}
    >
      <Reach isInFront={open === null}>
        {kind === 'photo' && photo && <Photo uri={photo.uri} />}
        {kind === 'video' && video && (
          <VideoPreview
            key={video.uri}
            uri={video.uri}
            range={canCut ? video.range : null}
            scrub={composer.scrub}
            paused={open !== null}
            crop={video.crop && video.size && frame.width > 0 ? { part: video.crop, size: video.size, frame } : null}
            onLength={(ms) => composer.learnLength(video.uri, ms)}
          />
        )}
        <KeyboardLift clearance={bottom} key={open === 'camera' ? 'covered' : 'open'}>
          <View style={[styles.head, { paddingTop: top + space[4] }]}>
            <IconButton lifted icon={IconClose} accessibilityLabel="Close" onPress={onClose} />
            <Dev2Scope>
              <View style={styles.pills}>
                {!isTight && <KindPill value={kind} onChange={composer.choose} />}
                {isPicked && <FontPill font={font} onPress={composer.changeFont} />}
              </View>
            </Dev2Scope>
          </View>
          <GestureDetector gesture={tap}>
            <View
              onLayout={onLaidOut(({ y, height }) => setMiddle({ y, height }))}
              collapsable={false}
              style={styles.middle}
            >
              {!isPicked && kind !== 'text' && <Choose kind={kind} onPress={() => composer.open('camera')} />}
            </View>
          </GestureDetector>
          <Foot
            composer={composer}
            state={state}
            canCut={canCut}
            audience={audience}
            isPicked={isPicked}
            hasCaption={hasCaption}
            isTight={isTight}
          />
        </KeyboardLift>
        {hasCaption && frame.width > 0 && (
          <View style={styles.over}>
            <CaptionEditor
              text={text}
              at={captionAt ?? CAPTION_START}
              frameW={frame.width}
              frameH={frame.height}
              editing={isWriting}
              clear={isTight ? (middle.y + middle.height / 2) / frame.height : undefined}
              font={font}
              maxLength={CAPTION_MAX}
              onChangeText={composer.write}
              onEdit={composer.writeCaption}
              onDoneEditing={composer.endCaption}
              onMoved={composer.moveCaption}
            />
          </View>
        )}
      </Reach>
      {open === 'crop' && <Crop composer={composer} state={state} />}
    </View>
  );
}

/**
 * Serves both the page and the crop frame. It fills its parent, which must therefore have a size,
 * and "contain" keeps the whole picture in sight without cutting its edges.
 */
function Photo({ uri }: { uri: string }) {
  return (
    <View role="img" aria-label="Your photo" style={StyleSheet.absoluteFill}>
      <MovingPicture uri={uri} fit="contain" style={StyleSheet.absoluteFill} />
    </View>
  );
}

/**
 * Stands in the middle until something is picked. The caller rules out the kind "text" first,
 * which is what lets the narrower type here hold.
 */
function Choose({ kind, onPress }: { kind: 'photo' | 'video'; onPress: () => void }) {
  const { c } = useTheme();
  const Icon = kind === 'photo' ? IconCamera : IconVideo;
  // Both the words on screen and the name a screen reader gives, so the two can't drift apart:
  // "video" makes "Take or choose a video".
  const label = `Take or choose a ${kind}`;
  return (
    <PressScale accessibilityRole="button" accessibilityLabel={label} onPress={onPress} style={styles.choose}>
      <Icon size={32} color={c['text.muted']} />
      <Text>{label}</Text>
      {kind === 'video' && (
        <Text variant="meta" color={c['text.muted']}>
          Up to 30 seconds
        </Text>
      )}
    </PressScale>
  );
}

/**
 * Picks the crop frame for the current kind. Both are closed by the composer, but a photo is
 * cropped by an asynchronous call, during which the frame is busy, while a video's chosen part is
 * simply handed over.
 */
function Crop({ composer, state: { kind, photo, video, isWorking } }: { composer: Composer; state: ComposerState }) {
  if (kind === 'photo' && photo) {
    // The promise is dropped on purpose with void: the frame learns about progress from isWorking,
    // not from the call.
    return (
      <CropFrame
        mediaWidth={photo.width}
        mediaHeight={photo.height}
        busy={isWorking}
        onCancel={composer.close}
        onDone={(part) => void composer.cropPhoto(part)}
      >
        <Photo uri={photo.uri} />
      </CropFrame>
    );
  }
  // The frame needs the media's width and height, so a video whose size isn't known yet shows
  // nothing. The kind "text" and a missing photo end here too.
  if (kind !== 'video' || !video?.size) return null;
  // This preview gets no crop, so the whole picture is there to choose from, even if a part was
  // chosen before. It plays the trimmed range while the page's own preview is paused, since "crop"
  // is open.
  return (
    <CropFrame
      mediaWidth={video.size.width}
      mediaHeight={video.size.height}
      onCancel={composer.close}
      onDone={composer.chooseCrop}
    >
      <VideoPreview uri={video.uri} range={video.range} />
    </CropFrame>
  );
}

/**
 * isPicked, hasCaption and isTight are worked out once by the page and passed in, so that foot,
 * middle and caption can't disagree about them.
 */
type FootProps = Pick<Props, 'composer' | 'canCut' | 'audience'> & {
  state: ComposerState;
  isPicked: boolean;
  hasCaption: boolean;
  /** Only what sends the moment has room. */
  isTight: boolean;
};

/**
 * Stacks, from the top: an error, the trimming progress or the notice about length, the trim bar,
 * the chips, and the row with audience and share button. Each row depends on the state alone, so a
 * row appears or goes without any call from here.
 */
function Foot({ composer, state, canCut, audience, isPicked, hasCaption, isTight }: FootProps) {
  const { c } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // Kept here rather than in the composer because it changes nothing but the look of the share
  // button.
  const [isPressed, setPressed] = useState(false);
  const { kind, video, isWorking, isWaiting, cut, open, error } = state;
  // Both kinds of busy hold the share button. The trim bar and the retake and crop chips are
  // disabled by isWorking alone, so they can still be used while isWaiting is set.
  const isBusy = isWorking || isWaiting;
  // Null when videos can't be cut or the kind isn't video, undefined when no video is picked. Both
  // read as "no trimming", so it is tested for truth and not against null.
  const range = canCut && kind === 'video' ? video?.range : null;
  // A photo can be cropped anyway; a video needs both the ability to cut and a known size, without
  // which the crop frame would draw nothing.
  const canCrop = kind === 'photo' || (canCut && video?.size);

  // Puts the keyboard away first, since the caption may still be in use when the audience list
  // opens.
  function chooseWho() {
    Keyboard.dismiss();
    composer.open('who');
  }
  // Doesn't wait for the result. What the foot shows of the sharing comes back through isWorking,
  // isWaiting, cut and error in the state.
  function share() {
    Keyboard.dismiss();
    void composer.share();
  }

  // The progress is tested against null so that a cut at 0 already reads "Trimming 0%"; 0.426
  // reads "Trimming 43%". While a cut runs, the trim bar is gone. The caption chip does the same
  // as a tap on the picture, but at a fixed place. The box for the words stays even when it is
  // empty in tight room, because its flex keeps the share button at the right edge.
  return (
    <View style={[styles.foot, { paddingBottom: bottom + space[7], backgroundColor: alpha(c['bg.page'], 0.6) }]}>
      <Said error>{error}</Said>
      {cut !== null && open !== 'crop' ? (
        <Text variant="body.sm" tabular aria-live="polite">{`Trimming ${Math.round(cut * 100)}%`}</Text>
      ) : (
        kind === 'video' && needsTrim(video?.lengthMs ?? null) && <TooLong canTrim={Boolean(range)} />
      )}
      {video?.lengthMs && range && cut === null && !isTight && (
        <TrimBar
          uri={video.uri}
          aspect={video.size ? video.size.width / video.size.height : undefined}
          lengthMs={video.lengthMs}
          range={range}
          onChange={composer.trim}
          onScrub={composer.scrub.set}
          disabled={isWorking}
        />
      )}
      {isPicked && !isTight && (
        <View style={styles.chips}>
          <ActionChip
            label={kind === 'photo' ? 'Retake or choose' : 'Record or choose again'}
            tone="quiet"
            disabled={isWorking}
            onPress={() => composer.open('camera')}
          />
          {canCrop && (
            <ActionChip label="Crop" tone="quiet" disabled={isWorking} onPress={() => composer.open('crop')} />
          )}
          {!hasCaption && (
            <ActionChip label="Add a caption" tone="quiet" onPress={() => composer.placeCaption(CAPTION_START)} />
          )}
        </View>
      )}
      <View style={styles.last}>
        <View style={styles.words}>
          {!isTight && (
            <>
              {isPicked && !hasCaption && (
                <Text variant="meta" color={c['text.muted']}>
                  Tap the picture to add a caption
                </Text>
              )}
              <PressScale
                accessibilityRole="button"
                accessibilityLabel={`Who sees it: ${audience}. Change`}
                hitSlop={control.hitSlop}
                onPress={chooseWho}
                style={[styles.who, { borderColor: c['rule.strong'] }]}
              >
                <Text variant="label" numberOfLines={1} maxFontSizeMultiplier={1.3}>{`Who sees it: ${audience}`}</Text>
              </PressScale>
              <Text variant="meta" color={c['text.muted']}>
                Moments last 24 hours
              </Text>
            </>
          )}
        </View>
        <RoundButton
          look={{ size: SHARE, box: { backgroundColor: c.gold }, ink: c['bg.page'], mark: 24, press: PressScale }}
          label={`Share with ${audience}`}
          busy={isBusy}
          onPress={share}
          onPressIn={() => setPressed(true)}
          onPressOut={() => setPressed(false)}
          style={(isBusy || isPressed) && styles.dimmed}
        >
          <IconSend size={26} strokeWidth={1.6} color={c['bg.page']} />
        </RoundButton>
      </View>
    </View>
  );
}

/**
 * Shown when needsTrim says so; canTrim only picks the advice. The 30 seconds are written out in
 * these words and in Choose, apart from that rule, so a change of the limit has to be made in all
 * of them.
 */
function TooLong({ canTrim }: { canTrim: boolean }) {
  return (
    <Text variant="body.sm" aria-live="polite">
      {canTrim
        ? 'Longer than 30 seconds, so the first 30 are chosen. Drag either end to choose another part.'
        : 'Longer than 30 seconds. Choose a shorter one to share.'}
    </Text>
  );
}

/**
 * The width and height of the share button. It may stand below Foot because it is read when Foot
 * renders, after the module has loaded.
 */
const SHARE = 64;

/**
 * The middle takes whatever height head and foot leave, which is what makes its height a measure
 * of room. The words may shrink below their natural width, so a long audience is cut short instead
 * of pushing the share button out.
 */
const styles = StyleSheet.create({
  whole: { flex: 1 },
  head: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: space[4],
    paddingHorizontal: space.gutter,
  },
  pills: { flexShrink: 1, alignItems: 'flex-end', gap: space[4] },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  choose: { alignItems: 'center', gap: space[4], padding: space[11] },
  /** It lets touches through where it draws nothing. */
  over: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  foot: { gap: space[6], paddingTop: space[7], paddingHorizontal: space.gutter },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space[4] },
  last: { flexDirection: 'row', alignItems: 'flex-end', gap: space[7] },
  words: { flex: 1, minWidth: 0, alignItems: 'flex-start', gap: space[4] },
  /** In one line, whatever it says: the picture above gives way to it. */
  who: {
    maxWidth: '100%',
    minHeight: control.chipMinHeight,
    justifyContent: 'center',
    paddingHorizontal: space[7],
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
  dimmed: { opacity: 0.8 },
});
