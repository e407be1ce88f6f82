/*
 * Draws the couple's home until two people are in the room. `Before` is the common frame, with the
 * back button, the headline and a column for the content. `AwaitedRoom`, `NoRoom` and
 * `WaitingRoom` fill it for the stages on the way: not yet known, no room, and a room without a
 * partner. Inviting, scanning and entering a code happen on other screens, to which the buttons
 * navigate.
 */
import { router } from 'expo-router';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { InvitationCards } from '@/circles/joining/InvitationCards';
import { JoinRequestCards } from '@/circles/joining/JoinRequestCards';
import { Enter } from '@/design/motion/Enter';
import { useFocused } from '@/design/motion/useAwake';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { SplitHeadline } from '@/design/type/headings';
import { RoomButton } from '../kit/buttons';
import { RoomCard } from '../kit/cards';
import { RoomNote } from '../kit/feedback';
import { RoomBack } from '../kit/headerButtons';
import { RoomBody, RoomScreen } from '../kit/RoomScreen';
import { CoupleAwaited } from './CoupleAwaited';
import { useCouple } from './CoupleContext';
import { takePartner } from './lastPartner';
import { Sent } from './Sent';

/**
 * `lead` is the first part of the headline and may be left out, as `AwaitedRoom` does; `strong` is
 * the part that follows it.
 */
type Props = { lead?: string; strong: string; children: ReactNode };

/** The couple's home for as long as there is no room for two. */
export function Before({ lead = '', strong, children }: Props) {
  // The frame adds the safe area itself, at the top to the back button's padding and at the bottom
  // to the body's.
  const { top, bottom } = useSafeAreaInsets();
  return (
    <RoomScreen>
      <View style={{ paddingTop: top + space.g4, paddingHorizontal: space.gutter, alignItems: 'flex-start' }}>
        <RoomBack />
      </View>
      <RoomBody bottom={bottom + 40}>
        <Enter style={styles.column}>
          <SplitHeadline lead={lead} tail={strong} size={30} />
          {children}
        </Enter>
      </RoomBody>
    </RoomScreen>
  );
}

/**
 * `CoupleAwaited` switches between skeleton and retry by itself, so this view serves both while
 * loading and after a failure.
 */
export const AwaitedRoom = () => (
  <Before strong="Couples">
    <CoupleAwaited label="Loading your couples room" />
  </Before>
);

/**
 * Tells the scan and join screens that the code is meant for a couple; `PartnerScreen` sends the
 * same param.
 */
const forCouple = { couple: '1' };

export const NoRoom = () => (
  <Before lead="A room just for" strong="the two of you.">
    <Closed />
    <Words>Chat, games, watching together, memories and plans, in a colour you choose together.</Words>
    <InvitationCards kind="couple" />
    <View style={styles.buttons}>
      <RoomButton label="Invite your partner" onPress={() => router.navigate('/partner')} />
      <RoomButton
        variant="quiet"
        label="Scan their code"
        onPress={() => router.navigate({ pathname: '/scan', params: forCouple })}
      />
      <RoomButton
        variant="quiet"
        label="Enter their code"
        onPress={() => router.navigate({ pathname: '/join', params: forCouple })}
      />
    </View>
    <RoomNote>It opens when you both say yes. You can add one person.</RoomNote>
  </Before>
);

/** Says that the other one has closed the room, to whoever comes back to it or was just there. */
function Closed() {
  // Null means both "not read yet" and "nothing to tell", and in either case no card is drawn.
  const [partner, setPartner] = useState<string | null>(null);
  const isFocused = useFocused(); // the tab and the room's own screens may both have one, and it is told once
  useEffect(() => {
    // Asks again whenever the screen gains focus. A null answer leaves the state alone, so a name
    // that was already taken stays on show when the user returns.
    if (isFocused) void takePartner().then((name) => name !== null && setPartner(name));
  }, [isFocused]);
  if (partner === null) return null;
  return (
    <RoomCard>
      <DText aria-live="polite">Your couples room with {partner} was closed.</DText>
    </RoomCard>
  );
}

/**
 * The room exists here, but nobody else is in it yet. When a join request is accepted, `reload`
 * reads the members again, and that is how the couple's phase can move on from waiting.
 */
export function WaitingRoom({ roomId }: { roomId: string }) {
  const { reload } = useCouple();
  return (
    <Before lead="Invite" strong="your partner.">
      <Words>Invite as many people as you like. The first to accept is your partner.</Words>
      <InvitationCards kind="couple" />
      <JoinRequestCards roomId={roomId} onJoined={reload} />
      <Sent roomId={roomId} />
      <RoomButton variant="quiet" label="Invite someone" onPress={() => router.navigate('/partner')} />
    </Before>
  );
}

/**
 * Takes only a string, which keeps it to plain paragraphs in the theme's body colour.
 */
function Words({ children }: { children: string }) {
  const { body } = useDev2();
  return <DText color={body}>{children}</DText>;
}

const styles = StyleSheet.create({ column: { gap: 18 }, buttons: { gap: 12 } });
