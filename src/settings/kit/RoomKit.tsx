/*
 * Repeats a choice of pieces in the look of a couple's room, to be held against the same ones
 * higher up the page. The scope sets the variant and the shared colour for everything below it,
 * and the sample room inside keeps the chosen tab and the typed text.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RoomTab } from '@/ui/dev2/UnderlineTabs';
import {
  Bubble,
  Button,
  Composer,
  Dev2Scope,
  Kicker,
  QuickChips,
  RingedHex,
  RoomTabs,
  ScreenAmbient,
  SplitHeadline,
  space,
} from '@/ui/dev2';
import { none, SENDER } from './samples';

/** The same pieces as they are in a couple's room. */
export function RoomKit() {
  // The scope stands outside `Room`, so that whatever `Room` draws is below it and can take on the
  // room's look.
  return (
    <Dev2Scope variant="room" shared="garnet">
      <Room />
    </Dev2Scope>
  );
}

function Room() {
  // Moves only the selection in the tabs; the bubbles and the composer stay the same whichever tab
  // is chosen.
  const [tab, setTab] = useState<RoomTab>('chat');
  // Sending just empties the field: no bubble is added.
  const [text, setText] = useState('');
  return (
    <View style={styles.room}>
      <ScreenAmbient />
      <Kicker accessibilityRole="header">Couples room · garnet</Kicker>
      <View style={styles.two}>
        <RingedHex size={52} stripes tone="you" />
        <RingedHex size={52} stripes tone="rose" />
      </View>
      <SplitHeadline lead="Name" tail="& Name" />
      <RoomTabs value={tab} onChange={setTab} />
      <Bubble sender={SENDER} text="A received one." meta="18:00" />
      <Bubble mine text="A sent one, garnet." meta="18:01" />
      <Bubble sender={SENDER} text="With a reaction." reaction="♥" />
      <Button label="Garnet primary" onPress={none} />
      <QuickChips chips={['Quick one', 'Quick two']} onPick={none} center={false} />
      <Composer
        value={text}
        onChangeText={setText}
        placeholder="Message Name"
        onSend={() => setText('')}
        onAttach={none}
      />
    </View>
  );
}

/**
 * `overflow: 'hidden'` cuts off whatever the ambient ground draws beyond the room. That ground
 * comes first among the children, so the rest is painted over it.
 */
const styles = StyleSheet.create({
  room: { gap: space.g14, paddingVertical: space.sectionTop, paddingHorizontal: space.gutter, overflow: 'hidden' },
  two: { flexDirection: 'row', gap: space.g8 },
});
