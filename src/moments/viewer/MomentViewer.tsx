/*
 * Shows one author's moments one after the other, full screen. useSequence finds the moments that
 * belong to the opened one; until it has an answer the page stays empty, and afterwards it shows
 * the sequence, a retry or the notice that the moment has ended. Within a sequence, the index, the
 * open report and the clock together decide what is drawn. Taps and a video's end go through the
 * same step function, which does nothing while the viewer is covered. A video reports its progress
 * upwards, and the top bar draws it.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { Pressable, StyleSheet, Text as PlainText, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { timeOf } from '@/backend/models/time';
import { ReportSheet } from '@/conversation/overlays/ReportSheet';
import { useAwake } from '@/design/motion/useAwake';
import { useMomentGround } from '@/design/theme/stages';
import { useTheme } from '@/design/theme/ThemeContext';
import { useLightTime } from '@/presence/beacon/useLightTime';
import { space } from '@/design/tokens/sizes';
import { type } from '@/design/tokens/typeScale';
import { Text } from '@/design/type/Text';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { calledHere } from '@/rooms/lineSender';
import { useBack } from '@/ui/back';
import { Button } from '@/ui/classic/Button';
import { stepViewer } from '../board/board';
import { CaptionShown } from '../edit/CaptionShown';
import { fontFace, groundColors, groundImage } from '../momentLook';
import { momentWords, type Spark } from '../spark';
import { BottomBar } from './BottomBar';
import { MomentVideo } from './MomentVideo';
import { TopBar } from './TopBar';
import { useMomentMedia } from './useMomentMedia';
import { useSequence } from './useSequence';

/** What the author of a moment shows, one after the other. */
export function MomentViewer({ openedId }: { openedId: string }) {
  const opened = useSequence(openedId);
  const back = useBack();
  // With no screen to go back to, the viewer is replaced rather than pushed over, so going back
  // later does not lead to it again.
  const close = () => (back.show ? back.go() : router.replace('/sky'));
  // Comes before the error, so moments that are at hand are shown even if an error is there as
  // well.
  if (opened.sequence) return <Sequence {...opened.sequence} onClose={close} />;
  if (opened.error) {
    return (
      <Notice line={humanError(opened.error, "We couldn't load this moment. Try again.")}>
        <Button kind="secondary" label="Try again" onPress={opened.retry} />
        <Button kind="tertiary" label="Close" onPress={close} />
      </Notice>
    );
  }
  // Neither a sequence, an error nor an end means that the answer is still open. The empty notice
  // then says nothing, because "ended" could prove wrong a moment later.
  return opened.ended ? <Ended onClose={close} /> : <Notice />;
}

function Ended({ onClose }: { onClose: () => void }) {
  return (
    <Notice line="This moment has ended. Moments last 24 hours.">
      <Button kind="secondary" label="Close" onPress={onClose} />
    </Notice>
  );
}

function Notice({ line, children }: { line?: string; children?: React.ReactNode }) {
  const { c } = useTheme();
  return (
    <View style={[styles.notice, { backgroundColor: c['bg.page'] }]}>
      {line !== undefined && (
        <Text color={c['text.muted']} aria-live="polite" style={styles.centred}>
          {line}
        </Text>
      )}
      {children}
    </View>
  );
}

type SequenceProps = NonNullable<ReturnType<typeof useSequence>['sequence']> & { onClose: () => void };

function Sequence({ moments, people, start, onClose }: SequenceProps) {
  // The start counts only for the first render; from then on the index is moved by go alone.
  const [index, setIndex] = useState(start);
  // The share is stored with the id of its moment, so that it can not be taken for the progress of
  // another one.
  const [progress, setProgress] = useState({ id: '', share: 0 });
  // Holds the reported moment itself rather than a flag, so the sheet keeps its subject whatever
  // the index points to.
  const [reported, setReported] = useState<Spark | null>(null);
  // False while a report is open or the screen is not awake. It both pauses the video and blocks
  // stepping, so the two can not disagree.
  const isAwake = useAwake() && reported === null;
  const moment = moments[index];
  // Hooks have to run in every render, so this stands above the early return and copes with an
  // index that has no moment. The hook is given the time of expiry, at which the moment must make
  // way for the notice.
  const now = useLightTime(moment && timeOf(moment.expiresAt));
  const personOf = ({ authorMember }: Spark) => people.find(({ memberId }) => memberId === authorMember) ?? null;
  // A moment whose expiry equals now has already ended. With a report open it stays, and the
  // notice comes once the sheet is closed.
  const hasEnded = !moment || (timeOf(moment.expiresAt) <= now && !reported); // a report can still be finished
  if (hasEnded) return <Ended onClose={onClose} />;

  function go(to: 'previous' | 'next') {
    // A video can report its end just after it was paused. Without this check the moment would
    // change behind the report or behind another screen.
    if (!isAwake) return;
    // The answer is either an index or the word close. On the second of two moments the button for
    // going on is labelled Close, since 1 + 1 is not below 2.
    const next = stepViewer(index, moments.length, to);
    if (next === 'close') onClose();
    else setIndex(next);
  }
  const author = personOf(moment);
  const accused = reported && personOf(reported);
  // After a film left at 0.8, the next one starts at 0 instead of showing 0.8 until its own player
  // first reports.
  const played = progress.id === moment.id ? progress.share : 0;
  // The key on Shown makes each moment start afresh, with its own media state, frame and player.
  // The tap zones come after it and so lie over the picture, while the bottom bar comes after the
  // zones and keeps its buttons within reach.
  return (
    <Ground moment={moment}>
      <TopBar
        moment={moment}
        author={author}
        index={index}
        count={moments.length}
        progress={moment.kind === 'video' ? played : 1}
        now={now}
        onReport={() => setReported(moment)}
        onClose={onClose}
      />
      <Shown
        key={moment.id}
        moment={moment}
        label={calledHere(author)}
        paused={!isAwake}
        onEnd={() => go('next')}
        onProgress={(share) => setProgress({ id: moment.id, share })}
      />
      <View style={styles.zones}>
        {index > 0 && (
          <Pressable
            role="button"
            aria-label="Previous moment"
            onPress={() => go('previous')}
            style={styles.previous}
          />
        )}
        <Pressable
          role="button"
          aria-label={index + 1 < moments.length ? 'Next moment' : 'Close'}
          onPress={() => go('next')}
          style={styles.next}
        />
      </View>
      <BottomBar moment={moment} author={author} />
      {reported && accused && (
        <ReportSheet
          what="this moment"
          sparkId={reported.id}
          memberId={accused.memberId}
          constellationId={reported.constellationId}
          blockWho={accused.name}
          onClose={() => setReported(null)}
        />
      )}
    </Ground>
  );
}

/** A picture lies on the page; words lie on the colours that their author chose. */
function Ground({ moment: { kind, ground }, children }: { moment: Spark; children: React.ReactNode }) {
  const { c } = useTheme();
  const plain = useMomentGround();
  // Null for a picture, and also for words whose ground is missing or unknown. Those words then
  // lie on the plain moment colour, without a gradient.
  const colours = kind === 'text' ? groundColors(ground) : null;
  const image = colours ? groundImage(ground) : undefined;
  // The second of the ground's colours lies beneath the gradient. A picture gets the page colour
  // around it, which shows where its shape leaves the screen uncovered.
  const colour = kind === 'text' ? (colours?.[1] ?? plain) : c['bg.page'];
  return (
    <View style={[styles.ground, { backgroundColor: colour }, image !== undefined && backgroundImage(image)]}>
      {children}
    </View>
  );
}

type ShownProps = {
  moment: Spark;
  label: string;
  paused: boolean;
  onEnd: () => void;
  onProgress: (share: number) => void;
};

/** The picture, the film or the words of one moment. */
function Shown({ moment, label, paused, onEnd, onProgress }: ShownProps) {
  const { c } = useTheme();
  // The size is 0 until the first layout. A caption's point is given in fractions of the frame, so
  // the caption waits until there is a width to place it in.
  const [frame, setFrame] = useState({ width: 0, height: 0 });
  // The picture and the video share one fail, so either of them leads to the same message.
  const { source, hasFailed, fail } = useMomentMedia(moment);
  const { kind, captionAt, font, mediaPath } = moment;
  const words = momentWords(moment);
  // The photo is cached under its path and not under its address, so a new address for the same
  // file still finds the cached picture.
  return (
    <View onLayout={({ nativeEvent }) => setFrame(nativeEvent.layout)} style={styles.shown}>
      {kind === 'text' && <Words moment={moment} />}
      {hasFailed && (
        <Text variant="body.sm" color={c['text.muted']} style={styles.failed}>
          We couldn't show this. Try again later.
        </Text>
      )}
      {source && kind === 'photo' && (
        <View role="img" aria-label={`Photo from ${label}`} style={StyleSheet.absoluteFill}>
          <MovingPicture
            uri={source.uri}
            cacheKey={`moments/${mediaPath}`}
            fit="contain"
            onError={fail}
            style={StyleSheet.absoluteFill}
          />
        </View>
      )}
      {source && kind === 'video' && (
        <MomentVideo
          momentId={moment.id}
          source={source}
          paused={paused}
          label={`Video from ${label}`}
          onEnd={onEnd}
          onFail={fail}
          onProgress={onProgress}
        />
      )}
      {kind !== 'text' && captionAt && words && frame.width > 0 && (
        <CaptionShown text={words} at={captionAt} frameW={frame.width} frameH={frame.height} font={font} />
      )}
    </View>
  );
}

function Words({ moment: { body, font } }: { moment: Spark }) {
  const { c } = useTheme();
  const { face, scale } = fontFace(font);
  // Size and line height are multiplied by the same scale, the extra space included, so the lines
  // keep their proportions from one font to another. Both are rounded to whole units.
  const { size, lineHeight } = type['display.1'];
  return (
    <PlainText
      allowFontScaling={false} // they are large already, and the longest just fill a small screen
      style={[
        styles.words,
        {
          color: c['ink.on'],
          fontFamily: face,
          fontSize: Math.round(size * scale),
          lineHeight: Math.round((lineHeight + space[3]) * scale),
        },
      ]}
    >
      {body}
    </PlainText>
  );
}

/**
 * The next zone takes whatever width is left: 70% beside the previous zone, and all of it on the
 * first moment, where there is no previous zone.
 */
const styles = StyleSheet.create({
  ground: { flex: 1 },
  notice: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space[9], paddingHorizontal: space.gutter },
  centred: { textAlign: 'center' },
  shown: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  failed: { textAlign: 'center', paddingHorizontal: space.gutter },
  words: { textAlign: 'center', paddingHorizontal: space.gutter + space[5] },
  zones: { ...StyleSheet.absoluteFill, flexDirection: 'row' },
  previous: { width: '30%' },
  next: { flex: 1 },
});
