/*
 * Shows a room's people as chips, with sentences below for those who are paused and those whom the
 * last check-in missed. Pauses come from the room's entries, measured against the light time, so a
 * chip frees itself once that time passes the end. Who is picked and who was missed belongs to the
 * caller, and a press only reports the member's id.
 */
import { StyleSheet, View } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { checkInLine, type FlareResult } from '@/backend/models/checkIns';
import { endClock } from '@/backend/models/time';
import { useLightTime } from '../beacon/useLightTime';
import { space } from '@/design/tokens/dev2Scales';
import { useRealEntries } from '@/rooms/ledger/useLedger';
import type { RoomPerson } from '@/rooms/room';
import { PersonChip } from '@/ui/dev2/PersonChip';
import { isDarkAt } from '@/rooms/ledger/presence';
import { SheetLine } from './texts';

type Props = {
  roomId: string;
  people: readonly RoomPerson[];
  picked: readonly string[];
  /** Whom the last check-in didn't reach. */
  missed: readonly FlareResult[];
  onPress: (memberId: string) => void;
};

/** The people of a room, to pick those whom a check-in goes to. Nobody can pick who has paused. */
export function Recipients({ roomId, people, picked, missed, onPress }: Props) {
  const entries = useRealEntries(roomId);
  const now = useLightTime();
  // Holds running pauses only: an entry without an end, or with one that isDarkAt no longer
  // counts, adds nothing. The chips and the sentences both read this map, so they can't disagree
  // about who is paused.
  const pauses = new Map(
    entries.flatMap(({ memberId, darkUntil }) =>
      darkUntil && isDarkAt(darkUntil, now) ? [[memberId, darkUntil] as const] : [],
    ),
  );
  return (
    <>
      <View style={styles.people}>
        {people.map((person) => (
          <Recipient
            key={person.memberId}
            person={person}
            picked={picked.includes(person.memberId)}
            paused={pauses.has(person.memberId)}
            onPress={() => onPress(person.memberId)}
          />
        ))}
      </View>
      {people.map(({ memberId, name }) => {
        // Undefined for whoever isn't paused, and then no sentence is drawn.
        const until = pauses.get(memberId);
        return until && <SheetLine key={memberId}>{`${name} is paused until ${endClock(until, now)}.`}</SheetLine>;
      })}
      {people.map(({ memberId, name }) => {
        // Goes by the people, not by the results, so the warnings keep the order of the chips, and
        // a result for somebody who isn't among the people is not shown.
        const result = missed.find((each) => each.memberId === memberId);
        return (
          result && (
            <SheetLine key={memberId} warn>
              {checkInLine(result, name)}
            </SheetLine>
          )
        );
      })}
    </>
  );
}

type RecipientProps = { person: RoomPerson; picked: boolean; paused: boolean; onPress: () => void };

/**
 * A component of its own because the photo comes from a hook, which can't be called inside the
 * loop over people.
 */
function Recipient({ person: { userId, name, tone }, paused, ...chip }: RecipientProps) {
  const uri = usePersonPhoto(userId);
  // The rest holds picked and onPress. Paused is taken out of it because it also decides the tone:
  // neutral replaces the person's own colour.
  return <PersonChip {...chip} name={name} letter={name} tone={paused ? 'neutral' : tone} uri={uri} paused={paused} />;
}

const styles = StyleSheet.create({ people: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g8 } });
