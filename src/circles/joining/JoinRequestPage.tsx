/*
 * Shows the one request whose id the route carries, with the same cards that show a whole list of
 * them. When the cards report a join, its kind and constellationId go on to the function from
 * useFinishAnswer, and a button below leads to all invitations instead.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { StyleSheet } from 'react-native';
import { PButton } from '@/ui/people/PButton';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { JoinRequestCards } from './JoinRequestCards';
import { useFinishAnswer } from './useFinishAnswer';

/** One request to be let in, for whoever may answer it. */
export function JoinRequestPage() {
  // Passed on as only, which is why the empty and unread texts speak of a single request.
  const { id } = useLocalSearchParams<{ id: string }>();
  const finish = useFinishAnswer();
  return (
    <PeoplePage title="Invitations">
      <JoinRequestCards
        only={id}
        empty="This request is no longer open."
        unread="We couldn't load this request. Check your connection."
        onJoined={({ kind, constellationId }) => finish(kind, constellationId)}
      />
      <PButton
        kind="raised"
        label="See all invitations"
        onPress={() => router.replace('/invitations')}
        style={styles.button}
      />
    </PeoplePage>
  );
}

const styles = StyleSheet.create({ button: { marginTop: pgap.card } });
