/*
 * Lays out every name in `LIVE_EMOJI_NAMES` twice, first at the default size and then at 96 with
 * its label beneath. One switch holds for both groups: it sets `playing`, while `playOnPress`
 * stays on, so a paused emoji still answers a tap with one loop. The visible label is hidden from
 * screen readers, because the button above it already speaks the same word.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { Button } from '../Button';
import { LIVE_EMOJI_NAMES } from './emojiTable';
import { LiveEmoji } from './LiveEmoji';
import { LIVE_EMOJI } from './liveEmojiSet';

/** The whole set, small and large. */
export function LiveEmojiKit() {
  const [playing, setPlaying] = useState(true);
  return (
    <View style={styles.panel}>
      <Kicker>Live emoji</Kicker>
      <DText s="meta">Feelings, reactions and the couples heart. Paused, a tap plays one loop.</DText>
      <Button
        label={playing ? 'Pause loops' : 'Play loops'}
        variant="secondary"
        small
        onPress={() => setPlaying(!playing)}
      />
      <View style={styles.row}>
        {LIVE_EMOJI_NAMES.map((name) => (
          <LiveEmoji key={name} name={name} playing={playing} playOnPress style={styles.small} />
        ))}
      </View>
      <View style={styles.grid}>
        {LIVE_EMOJI_NAMES.map((name) => (
          <View key={name} style={styles.cell}>
            <LiveEmoji name={name} size={96} playing={playing} playOnPress />
            <DText aria-hidden s="meta" style={styles.label}>
              {LIVE_EMOJI[name].label}
            </DText>
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * A fifth of the width puts five small ones in a row, a third puts three large ones. Only `rowGap`
 * is set, as a gap between columns would take the sum over 100% and push the last one down.
 */
const styles = StyleSheet.create({
  panel: { gap: space.g14 },
  row: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space.g16 },
  small: { width: '20%', alignItems: 'center' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space.g18 },
  cell: { width: `${100 / 3}%`, gap: space.g6, alignItems: 'center' },
  label: { textAlign: 'center' },
});
