/*
 * Turns the actions of a PersonView into four tiles and passes the remaining actions on to
 * PersonActions. The message, call and video tiles are disabled when their key is missing from the
 * view, while the check-in tile is open in any case. Calls go through one function that reports a
 * failure and puts it in the line under the tiles, where it takes the place of the call notice.
 */
import { type Href, router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { report } from '@/backend/client/report';
import { CallSettings } from '@/calls/CallSettings';
import { GCall, GCheckIn, GMessage, GVideo } from '@/ui/people/glyphs';
import { pgap } from '@/ui/people/pgap';
import { Said } from '@/ui/people/texts';
import { ActionTile } from '@/ui/people/tiles';
import { PersonActions } from '../people/PersonActions';
import { useCallNotice, useCallPerson } from '../people/personCalls';
import type { PersonActionKey, PersonView } from '../personView';

type Props = { view: PersonView; name: string; userId: string; darkUntil: string | null; roomId: string };

/**
 * The keys that have a tile here; leaving one out would show that action twice, as a tile and in
 * the list below.
 */
const TILES: readonly PersonActionKey[] = ['message', 'voice', 'video'];

/** The ways to reach somebody, and how to open those that are still closed. */
export function PersonTalk({ view, name, userId, darkUntil, roomId }: Props) {
  const callPerson = useCallPerson();
  const notice = useCallNotice(view.callRoom);
  const [failure, setFailure] = useState<string | null>(null);
  // A missing action disables its tile but doesn't remove it, so the row keeps its shape.
  const lacks = (wanted: PersonActionKey) => !view.actions.some(({ key }) => key === wanted);
  // With message, voice and one further key, Message and Call are enabled, Video is disabled, and
  // only the further key goes to PersonActions.
  const others = view.actions.filter(({ key }) => !TILES.includes(key));

  async function call(kind: 'audio' | 'video') {
    // Without a room to call in there is nothing to do, and no error is shown.
    if (view.callRoom === null) return;
    // An old failure would otherwise hide the notice during the new attempt, since failure comes
    // first.
    setFailure(null);
    try {
      await callPerson({ id: view.callRoom, name, toUser: userId, darkUntil }, kind);
    } catch (error) {
      report(error, 'person.call');
      setFailure(`We couldn't call ${name}. Try again.`);
    }
  }

  return (
    <View style={styles.column}>
      <View style={styles.tiles}>
        <ActionTile
          primary
          label="Message"
          accessibilityLabel={`Message ${name}`}
          icon={(color) => <GMessage color={color} />}
          disabled={lacks('message')}
          onPress={() => router.navigate(view.messageHref as Href)}
        />
        <ActionTile
          label="Call"
          accessibilityLabel={`Call ${name}`}
          icon={(color) => <GCall color={color} />}
          disabled={lacks('voice')}
          onPress={() => void call('audio')}
        />
        <ActionTile
          label="Video"
          accessibilityLabel={`Video call ${name}`}
          icon={(color) => <GVideo color={color} />}
          disabled={lacks('video')}
          onPress={() => void call('video')}
        />
        <ActionTile
          label="Check-in"
          accessibilityLabel={`Send ${name} a check-in`}
          icon={(color) => <GCheckIn color={color} />}
          onPress={() => router.replace({ pathname: '/flare', params: { room: roomId } })}
        />
      </View>
      <Said error centre>
        {failure ?? notice}
      </Said>
      <CallSettings roomId={view.callRoom} />
      <PersonActions view={{ ...view, actions: others }} name={name} userId={userId} darkUntil={darkUntil} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: pgap.cards },
  tiles: { flexDirection: 'row' },
});
