/*
 * Draws a count in a small pill, with a rolling number inside. The pill's height is fixed, so the
 * text doesn't follow the phone's text size.
 */
import { StyleSheet, View } from 'react-native';
import { CountRoll } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';

type Props = { count: number; large?: boolean; muted?: boolean };

/** A small count, such as of unread messages. Callers leave it out when there is nothing to count. */
export function Badge({ count, large = false, muted = false }: Props) {
  const p = useDev2();
  // Up to 99 the number itself is passed on; 100 becomes the text "99+". A count of 0 would be
  // drawn as "0". The pill has a least width, so one digit looks round and longer counts widen it.
  return (
    <View style={[styles.pill, large && styles.large, { backgroundColor: muted ? p.sunken : p.accent.base }]}>
      <CountRoll
        value={count > 99 ? '99+' : count}
        s={large ? 'badge.lg' : 'badge'}
        color={muted ? p.accent.text : p.onAccent}
        allowFontScaling={false}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    height: 16,
    minWidth: 16,
    paddingHorizontal: 4,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  large: { height: 20, minWidth: 20, paddingHorizontal: 6 },
});
