/*
 * Shows a room's lists as a page of their own, for the room named in the route. ForRoom hands over
 * the room's id and kind, and a couple is sent on to the plans inside its own home.
 */
import { Redirect, useLocalSearchParams } from 'expo-router';
import { space } from '@/design/tokens/dev2Scales';
import { Page } from '@/ui/dev2/settings/Page';
import { Gap } from '@/ui/dev2/settings/spacing';
import { Title } from '@/ui/dev2/settings/texts';
import { ForRoom } from '../ForRoom';
import { SharedSwitch } from '../SharedSwitch';
import { ListsBody } from './ListsBody';

export function Lists() {
  const { room: param } = useLocalSearchParams<{ room?: string }>();
  // The key mounts the page anew for another room, so the selected list and the items already read
  // there aren't carried over.
  return (
    <ForRoom title="Lists" loading="Loading lists" param={param}>
      {({ id, kind }) =>
        kind === 'couple' ? (
          <Redirect href={{ pathname: '/couples', params: { place: 'plan', plan: 'lists' } }} />
        ) : (
          <ListsPage key={id} roomId={id} />
        )
      }
    </ForRoom>
  );
}

function ListsPage({ roomId }: { roomId: string }) {
  return (
    <Page>
      <Title strong="Lists." />
      <Gap h={space.afterHeadline} />
      <SharedSwitch value="lists" roomId={roomId} />
      <Gap h={space.afterHeadline} />
      <ListsBody roomId={roomId} />
    </Page>
  );
}
