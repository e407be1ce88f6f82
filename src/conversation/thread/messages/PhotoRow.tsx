/*
 * Draws a photo as a rounded tile inside a `LineFrame`, with reactions over its lower edge and the
 * status below. The loaded picture reports its size through `onLoad`; `photoBox` turns that into
 * the tile's measures, and until then stripes fill it.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { heldMenu } from '@/platform/keys/heldMenu';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { Stripes } from '@/ui/dev2/Stripes';
import { HOLD_MS } from '../../base/Bubble';
import { photoBox } from '../photoBox';
import type { Pending } from '../threadRow';
import { useLoadedSize } from '../useLoadedSize';
import { bubbleCorners, bubbleEdge } from './bubbleShape';
import { LineFrame } from './LineFrame';
import { lineStatus } from './lineStatus';
import { OnEdge } from './OnEdge';
import type { RowSender } from './rowPeople';
import { StatusText } from './StatusText';

type Props = {
  messageId: string;
  /** None until it is signed, or when it can't be. */
  uri: string | null;
  cacheKey?: string;
  /** Shows until the photo does. */
  still?: string;
  mine: boolean;
  meta: string;
  sender?: RowSender;
  /** The name of a sender who isn't shown, for who listens. */
  senderName?: string;
  showSender?: boolean;
  /**
   * Also decides the role that is announced: a button with it, an image without. With neither this
   * nor `onHold` the tile is disabled.
   */
  onOpen?: () => void;
  onHold?: () => void;
  pending?: Pending;
  fresh?: boolean;
  reactions?: ReactNode;
};

export function PhotoRow({ messageId, uri, cacheKey, mine, meta, sender, onOpen, onHold, pending, ...props }: Props) {
  const { still, showSender = false, fresh = false, reactions } = props;
  const p = useDev2();
  // No size is known before the first load, so `photoBox` has to cope with its absence.
  const [size, onLoad] = useLoadedSize(messageId);
  const { resizeMode, ...box } = photoBox(size);
  // An empty name is passed over like a missing one: without a sender but with the `senderName`
  // 'Sam' it reads "Sam's".
  const whose = mine ? 'Your' : `${sender?.name || props.senderName || 'Someone'}'s`;

  const face = sender && { ...sender, onOpen: undefined }; // a press that misses the photo is meant for it all the same
  // The stripes come before the picture and so lie beneath it. The status below is hidden from
  // screen readers because the label of the tile already says it.
  return (
    <LineFrame {...{ mine, showSender, fresh }} sender={face}>
      <Pressable
        accessibilityRole={onOpen ? 'button' : 'image'}
        accessibilityLabel={`${whose} photo, ${lineStatus(meta, pending)}`}
        accessibilityHint={onHold && 'Hold for options'}
        disabled={!onOpen && !onHold}
        delayLongPress={HOLD_MS}
        onPress={onOpen}
        {...heldMenu(onHold)}
        style={[
          styles.tile,
          box,
          bubbleCorners(mine),
          bubbleEdge(p),
          { backgroundColor: p.raised },
          pending === 'sending' && styles.sending,
        ]}
      >
        {((uri === null && !still) || !size) && <Stripes radius={0} style={StyleSheet.absoluteFill} />}
        <MovingPicture {...{ uri, cacheKey, still, onLoad }} fit={resizeMode} style={StyleSheet.absoluteFill} />
      </Pressable>
      <OnEdge mine={mine}>{reactions}</OnEdge>
      <View aria-hidden style={styles.foot}>
        <StatusText meta={meta} pending={pending} />
      </View>
    </LineFrame>
  );
}

/**
 * The picture fills the tile absolutely, so `overflow` is what cuts it to the rounded corners.
 */
const styles = StyleSheet.create({
  tile: { overflow: 'hidden' },
  sending: { opacity: 0.7 },
  foot: { marginTop: space.g4, marginHorizontal: space.g4 },
});
