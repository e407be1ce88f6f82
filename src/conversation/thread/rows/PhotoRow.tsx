/*
 * Draws one photo of a thread as a pressable tile, with reactions and status below it. Its box
 * comes from `photoBox`: a stock size until the image has loaded, then one after its real
 * proportions. Loaded sizes go into a map shared by all rows, which outlives each of them. Stripes
 * fill the tile while there is no address.
 */
import { type ReactNode, useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { useFileSource } from '@/platform/fileSource';
import { loadedSize } from '@/platform/loadedSize';
import { Stripes } from '@/ui/dev2/Stripes';
import { HOLD_MS } from '../../parts/Bubble';
import { type PhotoSize, photoBox } from '../photoBox';
import type { Pending } from '../threadRow';
import { bubbleCorners, bubbleEdge } from './bubbleShape';
import { LineFrame } from './LineFrame';
import { lineStatus } from './lineStatus';
import { OnEdge } from './OnEdge';
import type { RowSender } from './rowPeople';
import { StatusText } from './StatusText';

/** The sizes of photos that have loaded, by message: a line that comes back into sight has to be as high as it was. */
const measured = new Map<string, PhotoSize>();

type Props = {
  messageId: string;
  /** None until it is signed, or when it can't be. */
  uri: string | null;
  mine: boolean;
  meta: string;
  sender?: RowSender;
  showSender?: boolean;
  onOpen?: () => void;
  onHold?: () => void;
  /**
   * Changes the label, the status and the opacity, but not the press: a failed photo calls
   * `onOpen` like any other, so sending again is up to the caller.
   */
  pending?: Pending;
  fresh?: boolean;
  reactions?: ReactNode;
};

export function PhotoRow({ messageId, uri, mine, meta, sender, onOpen, onHold, pending, ...props }: Props) {
  const { showSender = false, fresh = false, reactions } = props;
  const p = useDev2();
  // Read once, on mounting. A photo not seen before starts undefined, which `photoBox` answers
  // with 240×180.
  const [size, setSize] = useState(() => measured.get(messageId));
  const source = useFileSource(uri ? { uri } : null);
  // Width and height go on as a style, `resizeMode` to the image. A photo of 1000×3000 gets
  // 240×320 and "contain"; one of 400×300 gets 240×180 and "cover".
  const { resizeMode, ...box } = photoBox(size);
  const whose = mine ? 'Your' : `${sender?.name || 'Someone'}'s`;

  // The map serves later mounts and the state redraws this one, so both are needed. A load without
  // a size leaves them as they were.
  function remember(loaded: PhotoSize | null) {
    if (!loaded) return;
    measured.set(messageId, loaded);
    setSize(loaded);
  }

  return (
    <LineFrame {...{ mine, sender, showSender, fresh }}>
      <Pressable
        accessibilityRole={onOpen ? 'button' : 'image'}
        accessibilityLabel={`${whose} photo, ${lineStatus(meta, pending)}`}
        accessibilityHint={onHold && 'Hold for options'}
        disabled={!onOpen && !onHold}
        delayLongPress={HOLD_MS}
        onPress={onOpen}
        onLongPress={onHold}
        style={[
          styles.tile,
          box,
          bubbleCorners(mine),
          bubbleEdge(p),
          { backgroundColor: p.raised },
          pending === 'sending' && styles.sending,
        ]}
      >
        {uri === null && <Stripes radius={0} style={styles.fill} />}
        {source && (
          <Image
            source={source}
            resizeMode={resizeMode}
            resizeMethod="resize" // or a phone would hold the whole photo in its memory
            onLoad={(event) => remember(loadedSize(event))}
            style={styles.fill}
          />
        )}
      </Pressable>
      <OnEdge mine={mine}>{reactions}</OnEdge>
      <View aria-hidden style={styles.foot}>
        <StatusText meta={meta} pending={pending} />
      </View>
    </LineFrame>
  );
}

const styles = StyleSheet.create({
  tile: { overflow: 'hidden' },
  fill: { width: '100%', height: '100%' },
  sending: { opacity: 0.7 },
  foot: { marginTop: space.g4, marginHorizontal: space.g4 },
});
