/*
 * Puts the room's thread on the couple's home, with suggestions and quick phrases above the
 * messages. `RoomThread` hands its messages, flares and read state to the `above` callback, which
 * passes them on to `CheckInSuggestions`. A tapped phrase goes through `useChip` straight to
 * `sendMessage`, and a failure shows up under the chips.
 */
import { Suspense, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { sendMessage } from '@/backend/data/messages';
import { RoomThread } from '@/conversation/thread/lazyRoomThread';
import { space } from '@/design/tokens/dev2Scales';
import { uuid } from '@/platform/kept/random';
import { CheckInSuggestions } from '@/presence/status/CheckInSuggestions';
import { useRealEntries } from '@/rooms/ledger/useLedger';
import { QuickChips } from '@/ui/dev2/QuickChips';
import { RoomError, RoomSkeleton } from '../kit/feedback';
import { useCouple } from './CoupleContext';

/**
 * Compared letter for letter with the titles of the suggestions, so a phrase offered there isn't
 * offered twice.
 */
const CHIPS = ['Miss you', 'Home safe?', 'Thinking of you'];

/** The chat of the two, with things to say at one tap. */
export function Chat({ active }: { active: boolean }) {
  const { room, partner } = useCouple();
  const entries = useRealEntries(room?.id);
  const { send, error } = useChip();
  // Stands after the hooks, which have to run in the same order on each render.
  if (!room || !partner) return null;
  return (
    <Suspense
      fallback={
        <View style={styles.above}>
          <RoomSkeleton label="Loading chat" />
        </View>
      }
    >
      <RoomThread
        roomId={room.id}
        embedded
        active={active}
        above={({ messages, flares, isRead }) => (
          <View style={styles.above}>
            <CheckInSuggestions
              room={room}
              partner={partner}
              messages={messages}
              flares={flares}
              isRead={isRead}
              entries={entries}
              trailing={(titles) => (
                <QuickChips bare chips={CHIPS.filter((words) => !titles.includes(words))} onPick={send} />
              )}
            />
            {error && <RoomError>{error}</RoomError>}
          </View>
        )}
      />
    </Suspense>
  );
}

/** Sends a few words at once. The same words after a failure are the same message, which may have arrived. */
function useChip() {
  const { room } = useCouple();
  const [error, setError] = useFailure();
  // Phrase to message id, for sends not yet confirmed. A ref is enough, as nothing on the screen
  // depends on it.
  const unheard = useRef(new Map<string, string>());

  async function send(words: string) {
    if (!room) return;
    setError(null);
    // If "Miss you" fails, its id stays in the map and the next tap sends the same id. After a
    // success the entry is gone, so another tap is a new message.
    const id = unheard.current.get(words) ?? uuid();
    unheard.current.set(words, id);
    try {
      await sendMessage(room.id, room.memberId, words, id);
      // Two quick taps share an id. If the first succeeds and a third tap then stores a new id,
      // the late answer to the second must not delete that one.
      if (unheard.current.get(words) === id) unheard.current.delete(words);
    } catch (failure) {
      report(failure, 'couples.chip');
      setError(humanError(failure, "That didn't send. Try again."));
    }
  }

  return { send: (words: string) => void send(words), error };
}

const styles = StyleSheet.create({ above: { gap: space.g6, paddingHorizontal: space.gutter } });
