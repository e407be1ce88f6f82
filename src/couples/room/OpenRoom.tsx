/*
 * Lays out the room once both people are known: a header, notices below it and one of five places.
 * `place` and `plan` belong to the parent, so a tab, a swipe, the back key, a toast and a link
 * from Memories all change place through the same `onPlace`. The body is keyed by `place`, so a
 * change unmounts the old place and mounts the new one afresh. What has to outlast that change,
 * such as the part of the watch room to open, is therefore held in `Paired`.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Enter } from '@/design/motion/Enter';
import { useFocused } from '@/design/motion/useAwake';
import { KeyboardLift, useKeyboardShown } from '@/design/scroll/KeyboardLift';
import { useTick } from '@/design/theme/useTick';
import { space } from '@/design/tokens/dev2Scales';
import { Games } from '@/games/sessions/hub/Games';
import { Plans } from '@/plans/couple/Plans';
import type { PlanView } from '@/plans/couple/planView';
import { nextChange } from '@/rooms/ledger/presence';
import { useLedger } from '@/rooms/ledger/useLedger';
import type { Room, RoomPerson } from '@/rooms/room';
import { useChainedBack } from '@/ui/back';
import { useNear } from '@/ui/useNear';
import { WatchRoom } from '@/watch/screen/WatchRoom';
import { RoomError } from '../kit/feedback';
import { RoomHeader, RoomHero } from '../kit/headers';
import type { PlaceKey } from '../kit/places';
import { RoomBody, RoomScreen } from '../kit/RoomScreen';
import { Memories } from '../memories/Memories';
import { Chat } from './ChatPlace';
import { useCouple } from './CoupleContext';
import { notePartner } from './lastPartner';
import { OnThisDay } from './OnThisDay';
import { partnerLine } from './partnerLine';
import { useRoomMenu } from './roomMenu';
import { roomTitle, shortRoomTitle, splitTitle } from './roomTitle';
import { useCoupleCall } from './useCoupleCall';
import { usePlaceSwipe } from './usePlaceSwipe';
import { useRoomToast } from './useRoomToast';

type Props = {
  place: PlaceKey;
  onPlace: (place: PlaceKey) => void;
  plan: PlanView;
  onPlan: (view: PlanView) => void;
};

const NEAR = ['couples/_layout', 'couples/reveal', 'couples/info', 'couples/memory', 'couples/play/[id]'];

/** The room of the two. */
export function OpenRoom(props: Props) {
  const { room, partner } = useCouple();
  // `Paired` is mounted only with both at hand, so its hooks can rely on a room and a partner. If
  // either goes, it unmounts and its state goes with it.
  return room && partner && <Paired {...props} room={room} partner={partner} />;
}

function Paired({ room, partner, place, onPlace, plan, onPlan }: Props & { room: Room; partner: RoomPerson }) {
  const { me, myName } = useCouple();
  const { bottom } = useSafeAreaInsets();
  const { entries } = useLedger(room.id);
  // The tick is given the ledger's next change, so the partner's line is worked out again when an
  // entry is due to read differently, without any new data.
  const now = useTick(nextChange(entries));
  const { call, calling, error } = useCoupleCall(entries);
  const isFocused = useFocused();
  const isTyping = useKeyboardShown();
  const [segment, setSegment] = useState<'history' | undefined>();
  // The wish to open at the history counts for one visit. Cleared on leaving, it can't send a
  // later visit by the tab there too.
  if (place !== 'watch' && segment) setSegment(undefined);

  useNear(NEAR, entries.length > 0);
  // Noted again whenever the name changes, for the time when the room is gone and its members can
  // no longer be read.
  useEffect(() => notePartner(partner.name), [partner.name]);

  // Back goes first to the chat and only from there out of the room: in Games the first press is
  // used up here, and the second returns false and passes on to whoever handles back outside.
  useChainedBack(() => {
    if (place === 'chat') return false;
    onPlace('chat');
    return true;
  });
  // Swiping between places is off while the keyboard is shown.
  const swipe = usePlaceSwipe(place, onPlace, !isTyping);
  const toast = useRoomToast({
    roomId: room.id,
    partnerUserId: partner.userId,
    partnerName: partner.name,
    onWatch: () => onPlace('watch'),
    watching: place === 'watch',
  });

  // The whole title goes to the compact header, while the hero gets it in the parts that
  // `splitTitle` makes.
  const title = roomTitle(room.name, myName, partner.name);
  // Shared by both headers, so switching between the large and the compact one changes the look
  // but not what the buttons do. The photo hooks run here at every render, whichever header is
  // drawn.
  const header = {
    me: { name: myName, uri: usePersonPhoto(me) },
    partner: { name: partner.name, tone: partner.tone, uri: usePersonPhoto(partner.userId) },
    sub: partnerLine(
      entries.find(({ memberId }) => memberId === partner.memberId),
      partner.name,
      now,
    ),
    onTitle: () => router.navigate('/couples/info'),
    onAudio: () => void call('audio'),
    onVideo: () => void call('video'),
    menu: useRoomMenu(room.id, onPlace),
    place,
    onPlace,
  };
  // The large hero is for a chat at rest. Typing or another place brings the compact header, and
  // the toast then moves from the hero's strip to a row of its own, so it is drawn once in either
  // case.
  const isRoomy = place === 'chat' && !isTyping;

  return (
    <RoomScreen>
      {place === 'watch' && isFocused && <StatusBar barStyle="light-content" />}
      <GestureDetector gesture={swipe} touchAction="pan-y">
        <KeyboardLift clearance={bottom} enabled={place === 'chat'}>
          {isRoomy ? (
            <RoomHero {...header} {...splitTitle(title)} videoDisabled={calling} strip={toast} />
          ) : (
            <RoomHeader
              {...header}
              title={title}
              shortTitle={shortRoomTitle(room.name, myName, partner.name)}
              callsDisabled={calling}
            />
          )}
          {!isRoomy && toast && <View style={styles.under}>{toast}</View>}
          {error && (
            <View style={styles.under}>
              <RoomError>{error}</RoomError>
            </View>
          )}
          <Enter key={place} style={styles.body}>
            {place === 'chat' && (
              <>
                <View style={isTyping && styles.hidden}>
                  <OnThisDay roomId={room.id} onPress={() => onPlace('memories')} />
                </View>
                <Chat active={isFocused} />
              </>
            )}
            {place === 'watch' && <WatchRoom roomId={room.id} bottom={bottom + 40} opening={segment} />}
            {place === 'memories' && (
              <Memories
                bottom={bottom + 40}
                onOpenWatch={() => {
                  // Set together with the place, in one handler, so React renders both at once. On
                  // its own, with the place still `memories`, the check near the top of `Paired`
                  // would clear it again.
                  setSegment('history');
                  onPlace('watch');
                }}
                onOpenPlan={(view) => {
                  // The view is held by the parent, so `Plans` already finds it when it mounts.
                  onPlan(view);
                  onPlace('plan');
                }}
              />
            )}
            {(place === 'games' || place === 'plan') && (
              <RoomBody bottom={bottom + 40}>
                {place === 'games' ? <Games /> : <Plans view={plan} onView={onPlan} />}
              </RoomBody>
            )}
          </Enter>
        </KeyboardLift>
      </GestureDetector>
    </RoomScreen>
  );
}

/**
 * `hidden` takes the memory card out of the layout while the user types but keeps it mounted, so
 * it needn't start afresh when the keyboard closes.
 */
const styles = StyleSheet.create({
  body: { flex: 1 },
  under: { paddingTop: space.g12, paddingHorizontal: space.gutter },
  hidden: { display: 'none' },
});
