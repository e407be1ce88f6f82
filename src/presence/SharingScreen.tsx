/*
 * Lets the user choose, circle by circle, what is seen of them. One `choices` object is shared by
 * the sections that change something, so a switch in one shows in the others, and its `problem` is
 * printed under the circles. Until the rooms are loaded without a failure the circles are passed
 * as null, which keeps "not known" apart from "none".
 */
import { useState } from 'react';
import { useRooms } from '@/rooms/RoomsContext';
import { useCirclePeople } from '@/rooms/useCirclePeople';
import { useStore } from '@/store';
import { Page } from '@/ui/dev2/settings/Page';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Said, Title } from '@/ui/dev2/settings/texts';
import { CircleChoices } from './sharing/CircleChoices';
import { LocationOff } from './sharing/LocationOff';
import { MovementAlerts } from './sharing/MovementAlerts';
import { PauseSharing } from './sharing/PauseSharing';
import { PrivacyChoices } from './sharing/PrivacyChoices';
import { sharingCalls } from './sharing/sharingCalls';
import { createSharingChoices } from './sharing/sharingChoices';

/** What each circle sees of the user. */
export function SharingScreen() {
  // Made once for each mount; a new one on every render would lose the layers already read.
  const [choices] = useState(() => createSharingChoices(sharingCalls));
  const { roomsWithCouple: circles, loaded, failed } = useRooms();
  const people = useCirclePeople(circles.map(({ id }) => id));
  const layers = useStore(choices.layers);
  // One circle with the exact place is enough for the location notice to speak of exact location.
  const sharesExactly = layers.some(({ exact }) => exact);
  return (
    <Page>
      <Stack gap={20}>
        <Title
          lead="Who sees"
          strong="your status."
          body="Tap a circle to switch a part on or off. Turning one off deletes its history."
        />
        <Stack>
          <CircleChoices circles={loaded && !failed ? circles : null} people={people} choices={choices} />
          <Said error>{useStore(choices.problem)}</Said>
          {(sharesExactly || layers.some(({ place }) => place)) && <LocationOff exact={sharesExactly} />}
        </Stack>
      </Stack>
      <MovementAlerts circles={circles} people={people} choices={choices} />
      <PauseSharing />
      <PrivacyChoices hasCircles={circles.length > 0} choices={choices} />
    </Page>
  );
}
