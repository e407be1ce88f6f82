/*
 * Draws what lies over the page: a bar at the top with the sender and the actions, a bar at the
 * bottom with the video controls, and a line for errors. Both bars share one frame that pins them
 * to an edge and fades them in. They keep no state of the viewer themselves: values come in as
 * props and presses go out through callbacks. The error line takes its place from the same height
 * that the top bar is built on.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ViewerItem } from '@/conversation/attach/viewerHandoff';
import { type Arrival, Arriving } from '@/design/motion/arrival';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { motion } from '@/design/tokens/motion';
import { control, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useFittingLine } from '@/platform/screen/fittingLine';
import type { VideoPlayer } from '@/platform/pictures/video.types';
import { IconButton } from '@/ui/classic/IconButton';
import { SaveDown, ShareUp } from '@/ui/classic/mediaIcons';
import { IconClose, IconSpeaker, IconSpeakerOff } from '@/ui/dev2/icons';
import { VideoControls } from './VideoControls';
import { viewerWhen } from './viewerWhen';

type TopProps = {
  item: ViewerItem;
  /** As in "2 of 7". */
  place: string | null;
  /**
   * Matters for a video only, as a photo gets no sound button.
   */
  muted: boolean;
  onMute: () => void;
  /**
   * Marks the matching button as busy. The other one still calls `onAct`, and `useSaveAndShare`
   * ignores that call while the first is under way.
   */
  running: 'save' | 'share' | null;
  onAct: (kind: 'save' | 'share') => void;
  onClose: () => void;
};

export function TopBar({ item, place, muted, onMute, running, onAct, onClose }: TopProps) {
  const { c } = useTheme();
  const { top } = useSafeAreaInsets();
  const when = viewerWhen(item.createdAt);
  // Empty parts are filtered out before joining, so a single item, whose `place` is null, leaves
  // no dangling dot after its time.
  return (
    <Bar style={{ top: 0, paddingTop: top }}>
      <View style={styles.top}>
        <IconButton variant="plain" icon={IconClose} accessibilityLabel="Close" onPress={onClose} />
        <View accessible role="heading" style={styles.who}>
          <Text variant="label" numberOfLines={1}>
            {item.who}
          </Text>
          <Text variant="meta" color={c['text.muted']} {...useFittingLine()}>
            {[when, place].filter(Boolean).join(' · ')}
          </Text>
        </View>
        {item.kind === 'video' && (
          <IconButton
            variant="plain"
            icon={muted ? IconSpeakerOff : IconSpeaker}
            accessibilityLabel={muted ? 'Turn the sound on' : 'Turn the sound off'}
            onPress={onMute}
          />
        )}
        <IconButton
          variant="plain"
          icon={SaveDown}
          accessibilityLabel="Save"
          busy={running === 'save'}
          onPress={() => onAct('save')}
        />
        <IconButton
          variant="plain"
          icon={ShareUp}
          accessibilityLabel="Share"
          busy={running === 'share'}
          onPress={() => onAct('share')}
        />
      </View>
    </Bar>
  );
}

/**
 * Needs a player that exists, so `Viewer` mounts it only once a video page has handed one up.
 */
export function BottomBar({ player }: { player: VideoPlayer }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <Bar style={{ bottom: 0, paddingBottom: bottom }}>
      <VideoControls player={player} />
    </Bar>
  );
}

/**
 * A pure fade: the scale starts at its full 1 and the rise is 0, so the bar doesn't move as it
 * comes in.
 */
const faded: Arrival = {
  fromOpacity: 0,
  fromScale: 1,
  rise: 0,
  duration: motion.standard,
  delay: 0,
  curve: motion.easeOut,
};

type BarProps = {
  /**
   * Either edge, with the safe area as padding rather than as an offset. The tinted background
   * thus reaches the screen's edge while the buttons keep clear of the notch or home indicator.
   */
  style: { top: number; paddingTop: number } | { bottom: number; paddingBottom: number };
  children: ReactNode;
};

function Bar({ style, children }: BarProps) {
  const { c } = useTheme();
  // With reduced motion neither the arrival nor a fade time is handed on.
  const still = useStill();
  return (
    <Arriving
      by={still ? null : faded}
      fadeMs={still ? undefined : motion.standard}
      style={[styles.bar, style, { backgroundColor: alpha(c['bg.page'], 0.6) }]}
    >
      {children}
    </Arriving>
  );
}

/** Why the last save or share came to nothing. */
export function ErrorLine({ children }: { children: string | null }) {
  const { c } = useTheme();
  const { top } = useSafeAreaInsets();
  // The outer view stays mounted without a message, because a live region is announced when its
  // content changes, and one that arrives together with its text may go unread. It lets touches
  // through to the page beneath.
  return (
    <View aria-live="polite" style={[styles.error, { top: top + TOP_HEIGHT + space[4] }]}>
      {children && (
        <Text variant="meta" color={c.rust} style={styles.centred}>
          {children}
        </Text>
      )}
    </View>
  );
}

/**
 * The height of a button plus `space[2]` above and below. It sets both the top row's least height
 * and the offset of the error line, so a change here moves the two together.
 */
const TOP_HEIGHT = control.touchMin + 2 * space[2];

const styles = StyleSheet.create({
  bar: { position: 'absolute', left: 0, right: 0, paddingHorizontal: space[4] },
  top: { minHeight: TOP_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: space[1] },
  who: { flex: 1, paddingHorizontal: space[2] },
  error: { position: 'absolute', left: space.gutter, right: space.gutter, pointerEvents: 'none' },
  centred: { textAlign: 'center' },
});
