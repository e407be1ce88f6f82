/*
 * Shows the notice kept in the calls store, but only in the room whose id it carries, with the
 * call settings under it. Pressing the text dismisses it through the calls context. The last
 * notice read out is remembered outside the component, so it outlives a closed chat.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { type CallNotice as Notice, useCalls } from '@/calls/CallContext';
import { CallSettings } from '@/calls/CallSettings';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { screenReader } from '@/platform/keys/screenReader';
import { useStore } from '@/store';

/** It may stand there for long, and is read out once. */
let told: Notice | null = null;

/** What became of the last call of this room, or attempt to call it, until it is pressed. */
export function CallNotice({ roomId }: { roomId: string }) {
  const p = useDev2();
  const calls = useCalls();
  const notice = useStore(calls.notice);
  const isHere = notice?.id === roomId;
  useEffect(() => {
    // Compared by identity, not by words: a later notice with the same text is a new object and is
    // announced too. One for another room stops here without being remembered, so it is still read
    // out when that room opens.
    if (!isHere || notice === told) return;
    told = notice;
    screenReader.announce(notice.text);
  }, [isHere, notice]);
  if (!isHere) return null;
  return (
    <View style={[styles.panel, { backgroundColor: p.raised, borderColor: p.hair.base }]}>
      <Press
        accessibilityRole="button"
        accessibilityLabel={notice.text}
        accessibilityHint="Closes this notice"
        onPress={calls.dismissNotice}
        style={styles.part}
      >
        <DText s="body.sm" color={p.body}>
          {notice.text}
        </DText>
      </Press>
      <CallSettings roomId={roomId} style={[styles.part, styles.way]} />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    marginHorizontal: space.gutter,
    marginTop: space.g8,
    borderWidth: 1,
    borderRadius: radius.card,
  },
  part: { paddingHorizontal: space.g14, paddingVertical: space.g12 },
  way: { alignSelf: 'stretch' },
});
