/*
 * Keeps a watch room alive while it is in front and draws its segments. WatchRoom decides whether
 * there is a room at all, OpenRoom creates and starts it, and RoomView puts it in the context that
 * the parts read. OpenRoom reports back whether a picture is being relayed, since only then may
 * the room outlast the loss of focus to a ringing call.
 */
import { usePathname } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAuth } from '@/account/AuthContext';
import { useCoupleIfAny } from '@/couples/room/CoupleContext';
import { useFocused } from '@/design/motion/useAwake';
import { FormScroll } from '@/design/scroll/FormScroll';
import { space } from '@/design/tokens/dev2Scales';
import { useGameVoice } from '@/games/sessions/voice/useGameVoice';
import { createStore, useStore } from '@/store';
import { watchCalls } from '../room/watchCalls';
import { createWatchRoom } from '../room/createWatchRoom';
import type { HistoryFilter } from '../rules/historyGroups';
import { AddSomething } from './AddSomething';
import { Controls } from './Controls';
import { History } from './History';
import { Schedule } from './Schedule';
import { SegmentRow } from './SegmentRow';
import { Stage } from './Stage';
import { WatchContext, type Watching } from './WatchContext';

type Props = {
  roomId: string;
  /** What stays free below. */
  bottom: number;
  /** Given in a circle, and not in a room for two. */
  circle?: { name: string };
  /** What to open first, in place of what the room showed last. */
  opening?: 'history';
};

/**
 * Where a room watches together, for as long as it is on the screen. A picture that comes from another phone, or goes to
 * one, also outlasts a call that only rings.
 */
export function WatchRoom(props: Props) {
  const { session, profile } = useAuth();
  const me = session?.user.id;
  const name = profile?.display_name || 'Someone';
  const isFocused = useFocused();
  const isRinging = usePathname() === '/call/ringing';
  // Held here and not in OpenRoom, because the condition below has to know it while deciding
  // whether OpenRoom stays.
  const [isRelaying, setRelaying] = useState(false);
  // A ringing call takes the focus. With a relay running the room stays mounted; without one it
  // closes, as it does on any other page.
  if (!me || !props.roomId || !(isFocused || (isRinging && isRelaying))) return null;
  // OpenRoom takes these three values only when it is mounted. The key makes a new room when one
  // of them changes, a display name that loads late included.
  return <OpenRoom key={`${props.roomId} ${me} ${name}`} {...props} me={me} name={name} onRelaying={setRelaying} />;
}

type OpenProps = Props & { me: string; name: string; onRelaying: (isRelaying: boolean) => void };

function OpenRoom({ roomId, me, name, circle, opening, bottom, onRelaying }: OpenProps) {
  // Made once per mount. A later change of 'opening' or of the circle's name does not reach the
  // room.
  const [room] = useState(() =>
    createWatchRoom({ roomId, me, name, circle: circle?.name ?? null, opening }, watchCalls),
  );
  // What start returns goes to React as the cleanup, so the arrow has to keep returning it.
  useEffect(() => room.start(), [room]);
  const isRelaying = useStore(room.relay).role !== 'off';
  // Tells the parent of each change, and takes it back on leaving. Otherwise a later ringing call
  // could mount a room that had no relay any more.
  useEffect(() => {
    onRelaying(isRelaying);
    return () => onRelaying(false);
  }, [isRelaying]);
  const couple = useCoupleIfAny();
  // The name used in the couple comes before the one from the profile.
  const watching = { room, roomId, me, myName: couple?.myName ?? name, circle: circle?.name ?? null };
  return <RoomView {...watching} bottom={bottom} />;
}

/** All of a room. Its parts each draw anew for what they show alone. */
export function RoomView({ bottom, ...props }: Omit<Watching, 'pressed'> & { bottom: number }) {
  // A store and not plain state: useToggle sets it and useSuccessor reads it in an effect, and
  // neither needs the room drawn again.
  const [pressed] = useState(() => createStore(false));
  const watching = { ...props, pressed };
  const segment = useStore(watching.room.segment);
  const voice = useGameVoice(watching.circle === null ? 'couple' : 'circle', watching.roomId, watching.me);
  // This state and the two below live here because Controls and History are unmounted whenever
  // another segment shows.
  const [isVoiceOpen, setVoiceOpen] = useState(false);
  const [isReacting, setReacting] = useState(false);
  // A room that opens on its history starts with what was watched together, any other with the
  // user's own. Later changes of segment leave the filter as it is.
  const [filter, setFilter] = useState<HistoryFilter>(segment === 'history' ? 'together' : 'alone');
  // Both modes count as the movies. In the other segments the stage is only hidden and keeps its
  // player, while the controls are really taken away.
  const isMovies = segment === 'together' || segment === 'alone';
  return (
    <WatchContext value={watching}>
      <FormScroll
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingBottom: bottom }]}
      >
        <SegmentRow />
        <View style={!isMovies && styles.hidden}>
          <Stage />
        </View>
        {isMovies && (
          <>
            <Controls
              voice={{ voice, isOpen: isVoiceOpen, setOpen: setVoiceOpen }}
              isReacting={isReacting}
              onReact={() => setReacting(true)}
            />
            <AddSomething />
          </>
        )}
        {segment === 'schedule' && <Schedule />}
        {segment === 'history' && <History filter={filter} onFilter={setFilter} />}
      </FormScroll>
    </WatchContext>
  );
}

const styles = StyleSheet.create({
  content: { paddingTop: space.sectionTop, paddingHorizontal: space.gutter },
  hidden: { display: 'none' }, // the film goes on
});
