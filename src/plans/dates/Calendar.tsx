/*
 * Shows the calendar of the room named in the address. ForRoom turns the parameter into a room and
 * hands it to the function inside, which sends a couple on to the calendar in their own place and
 * gives any other room a page with the month, the switch and the dates.
 */
import { Redirect, useLocalSearchParams } from 'expo-router';
import { space } from '@/design/tokens/dev2Scales';
import { Page } from '@/ui/dev2/settings/Page';
import { Gap } from '@/ui/dev2/settings/spacing';
import { Title } from '@/ui/dev2/settings/texts';
import { ForRoom } from '../ForRoom';
import { SharedSwitch } from '../SharedSwitch';
import { useNow } from '../useNow';
import { CalendarBody } from './CalendarBody';

/**
 * The key makes a new page for another room, so the filter and the answers kept in CalendarBody
 * don't carry over.
 */
export function Calendar() {
  const { room: param } = useLocalSearchParams<{ room?: string }>();
  return (
    <ForRoom title="Calendar" loading="Loading the calendar" param={param}>
      {({ id, kind }) =>
        kind === 'couple' ? (
          <Redirect href={{ pathname: '/couples', params: { place: 'plan', plan: 'calendar' } }} />
        ) : (
          <CalendarPage key={id} roomId={id} />
        )
      }
    </ForRoom>
  );
}

function CalendarPage({ roomId }: { roomId: string }) {
  // The month in the heading follows useNow, as the grid in CalendarBody does, so both name the
  // same one.
  const now = useNow();
  return (
    <Page>
      <Title
        kicker={`${now.toLocaleDateString(undefined, { month: 'long' })} ${now.getFullYear()}`}
        strong="Calendar."
      />
      <Gap h={space.afterHeadline} />
      <SharedSwitch value="calendar" roomId={roomId} />
      <Gap h={space.afterHeadline} />
      <CalendarBody roomId={roomId} />
    </Page>
  );
}
