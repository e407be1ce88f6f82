/*
 * Lays out a photo with the sender's face beside it and the name above it, all but the face inside
 * `LineBody`. A missing `from` marks the user's own photo and moves it to the other side.
 * `pending` decides the rest: a sent photo carries its time on the picture, an unsent one has
 * `PendingMeta` below.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { palettes } from '@/design/tokens/palette';
import { radius, space } from '@/design/tokens/sizes';
import type { BubbleParts } from './bubbleParts';
import type { LineOf } from './bubbleLine';
import { ChatPhoto } from './ChatPhoto';
import { LineBody } from './LineBody';
import { PendingMeta } from './PendingMeta';
import { spokenTime, TimeWithStar } from './TimeWithStar';

type Props = Omit<BubbleParts, 'look' | 'box'> & { m: LineOf<'photo'>; onOpen?: () => void };

export function PhotoLine({ m, face, name, starred, tick, onOpen, onHold, onRetry }: Props) {
  const { c } = useTheme();
  const { uri, cacheKey, meta, from, pending } = m;
  // A sender with an empty name becomes "Photo from someone". Once sent, the full label runs like
  // "Your photo, 14:30, starred, read".
  const whose = from ? `Photo from ${from.name || 'someone'}` : 'Your photo';
  // Role and hint promise a tap only when `onOpen` would really run, since `LineBody` drops it
  // while `pending` is set.
  return (
    <View style={[styles.line, !from && styles.own]}>
      {face}
      <LineBody
        role={onOpen && !pending ? 'button' : 'img'}
        accessibilityLabel={pending ? 'Photo' : `${whose}, ${spokenTime(meta, starred, tick)}`}
        accessibilityHint={onOpen && !pending ? 'Opens it full screen' : undefined}
        onPress={onOpen}
        {...{ pending, onHold, onRetry }}
        style={[styles.photo, !from && styles.toTheRight]}
      >
        {name}
        <View>
          <ChatPhoto uri={uri} cacheKey={cacheKey} />
          {!pending && (
            <View style={[styles.time, { backgroundColor: c.scrim }]}>
              <TimeWithStar
                {...{ time: meta, starred, tick }}
                color={palettes.dark['text.primary']}
                readColor={c['tick.read']}
              />
            </View>
          )}
        </View>
        {pending && <PendingMeta pending={pending} />}
      </LineBody>
    </View>
  );
}

/**
 * The time lies over the picture and takes no touches itself.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'flex-start', alignSelf: 'flex-start', maxWidth: 300, gap: space[5] },
  own: { alignSelf: 'flex-end' },
  photo: { flexShrink: 1, minWidth: 0, alignItems: 'flex-start' },
  toTheRight: { alignItems: 'flex-end' },
  time: {
    position: 'absolute',
    right: space[4],
    bottom: space[4],
    paddingHorizontal: space[3],
    borderRadius: radius.sm,
    pointerEvents: 'none',
  },
});
