/*
 * Lists those who get an alert when the user moves, each with a button to stop it. The circles
 * where the exact location is shared, and whose people are known, are handed to choices.watch; the
 * list itself comes back through the watchers store. Stopping goes through the choices too, so a
 * row leaves when that store changes.
 */
import { useEffect } from 'react';
import type { Room, RoomPerson } from '@/rooms/room';
import { useStore } from '@/store';
import { Pill } from '@/ui/dev2/settings/Pill';
import { Row } from '@/ui/dev2/settings/Row';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Group } from '@/ui/dev2/settings/surfaces';
import { SectionTitle } from '@/ui/dev2/settings/texts';
import type { SharingChoices } from './sharingChoices';

type Props = { circles: readonly Room[]; people: Readonly<Record<string, RoomPerson[]>>; choices: SharingChoices };

/** Who hears when the user starts or stops moving. Nothing when nobody does. */
export function MovementAlerts({ circles, people, choices }: Props) {
  const watchers = useStore(choices.watchers);
  const exactIn = new Set(
    useStore(choices.layers)
      .filter(({ exact }) => exact)
      .map(({ constellationId }) => constellationId),
  );
  // A circle whose people haven't loaded is left out for now, and joins once they are there.
  const watched = circles.flatMap((circle) => {
    const known = people[circle.id];
    return known && exactIn.has(circle.id) ? [{ circle, people: known }] : [];
  });
  // The array is new in each render, so the effect hangs on the joined ids instead; otherwise it
  // would run after each one.
  const ids = watched.map(({ circle }) => circle.id).join();
  useEffect(() => choices.watch(watched), [ids, choices]);

  // Has to stay below the effect: the watching goes on while there is nothing to show, and hooks
  // may not be skipped.
  if (watchers.length === 0) return null;
  return (
    <Stack>
      <SectionTitle sub="They're told when you start or stop moving, never where you are.">
        Movement alerts
      </SectionTitle>
      <Group>
        {watchers.map((watcher) => (
          <Row
            key={`${watcher.myMemberId} ${watcher.userId}`}
            title={watcher.name}
            sub={watcher.circleName}
            right={
              <Pill
                label="Stop"
                accessibilityLabel={`Stop alerts for ${watcher.name}, ${watcher.circleName}`}
                onPress={() => void choices.stop(watcher)}
              />
            }
          />
        ))}
      </Group>
    </Stack>
  );
}
