/*
 * Lists who can still be rung into the running call and rings the one picked. The candidates are
 * read when the sheet opens and again each time the phone is online. A successful ring closes the
 * sheet, while any other answer leaves it open with a message, so the user can try again or pick
 * somebody else.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import type { CallPerson } from '@/backend/models/ring';
import { useTheme } from '@/design/theme/ThemeContext';
import { toneForProfileId } from '@/design/tokens/tones';
import { Text } from '@/design/type/Text';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { Hex } from '@/ui/classic/Hex';
import { type AddCandidates, useCalls } from '../CallContext';
import { Message } from './AudioSheet';
import { CallSheet, Row } from './CallSheet';

const UNREAD = "We couldn't read who is in this circle. Try again.";

type Props = { plan: AddCandidates['plan']; onClose: () => void };

/** Rings somebody else of the room into the call. */
export function AddSheet({ plan, onClose }: Props) {
  const calls = useCalls();
  const target = useStore(calls.target);
  const room = useStore(useRoomStores().allRooms).find(({ id }) => id === target?.id);
  // The target's own name stands in while its room isn't in the list.
  const name = room?.name ?? target?.name ?? '';
  const [candidates, setCandidates] = useState<AddCandidates | null>(null);
  const [isRinging, setRinging] = useState(false);
  const [message, setMessage] = useState('');

  useEffect(() => {
    // A read can finish after the sheet has closed. Its result is then dropped, though a failure
    // is still reported.
    let isOpen = true;
    const release = eachTimeOnline(async () => {
      try {
        const found = await calls.addCandidates();
        if (!isOpen) return;
        setCandidates(found);
        // Clears only the message about reading. One about a ring that failed has to stay, even
        // when a new read succeeds.
        setMessage((said) => (said === UNREAD ? '' : said));
      } catch (error) {
        report(error, 'call.addCandidates');
        // Candidates from an earlier read stay on show beside this message.
        if (isOpen) setMessage(UNREAD);
      }
    });
    return () => {
      isOpen = false;
      release();
    };
  }, [calls]);

  async function ring(person: CallPerson) {
    // Disables every row until the answer is in, so that two people can't be rung at once.
    setRinging(true);
    setMessage('');
    // A rejection becomes 'failed', so it ends in the same message as an answer that is neither
    // 'ringing' nor 'full'.
    const answer = await calls.addPeople([person]).catch((error: unknown) => {
      report(error, 'call.add');
      return 'failed' as const;
    });
    setRinging(false);
    if (answer === 'ringing') return onClose();
    setMessage(answer === 'full' ? 'This call is full.' : `We couldn't ring ${person.name}. Try again.`);
  }

  // With plan 'none', nothing but its own note and a possible message appears. The 'upgrade' note
  // can stand above the list, as it only explains what picking somebody will do. 'Looking…' gives
  // way as soon as there is a message.
  return (
    <CallSheet title="Add to this call" onClose={onClose}>
      {plan === 'upgrade' && <Note>Adding someone makes this a call with {name}.</Note>}
      {plan === 'none' && <Note>Nobody else is in this chat.</Note>}
      {plan !== 'none' && !candidates && !message && <Note>Looking…</Note>}
      {plan !== 'none' && candidates?.people.length === 0 && <Note>Everyone in {name} is already on the call.</Note>}
      {plan !== 'none' && candidates && candidates.people.length > 0 && (
        <People {...candidates} isRinging={isRinging} onPick={(person) => void ring(person)} />
      )}
      <Message>{message}</Message>
    </CallSheet>
  );
}

/**
 * `room` is a number here, with 0 for a full call, and not a chat's room as in the sheet above.
 */
type PeopleProps = AddCandidates & { isRinging: boolean; onPick: (person: CallPerson) => void };

function People({ people, room, isRinging, onPick }: PeopleProps) {
  // When the call is full, people are still listed, but their rows are disabled and lose their
  // hint.
  const isFull = room === 0;
  return (
    <>
      {isFull && <Note>This call is full. A call with video holds four people, an audio call eight.</Note>}
      <View>
        {people.map((person) => (
          <Row
            key={person.userId}
            role="button"
            glyph={<Hex letter={person.name} tone={toneForProfileId(person.userId)} size={36} />}
            label={person.name}
            hint={isFull ? undefined : 'Rings them into this call'}
            disabled={isRinging || isFull}
            onPress={() => onPick(person)}
          />
        ))}
      </View>
    </>
  );
}

/**
 * Reads the theme itself, so the notes above need no colour passed in.
 */
const Note = ({ children }: { children: React.ReactNode }) => (
  <Text variant="body.sm" color={useTheme().c['text.body']}>
    {children}
  </Text>
);
