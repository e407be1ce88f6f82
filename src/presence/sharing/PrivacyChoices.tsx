/*
 * Shows two switches that hold for all circles: saying Home, and keeping a history. The first
 * depends on the second, so it is off and can't be pressed without a history. Both draw from the
 * stores in choices and write through it, and the history setting is read each time the phone is
 * online.
 */
import { useEffect } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { useStore } from '@/store';
import { Row } from '@/ui/dev2/settings/Row';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Group } from '@/ui/dev2/settings/surfaces';
import { SectionTitle } from '@/ui/dev2/settings/texts';
import { Toggle } from '@/ui/dev2/settings/toggles';
import type { SharingChoices } from './sharingChoices';

/** What holds for all circles at once. */
export function PrivacyChoices({ hasCircles, choices }: { hasCircles: boolean; choices: SharingChoices }) {
  const layers = useStore(choices.layers);
  // Anything but a plain false counts as on, also a value that isn't known yet.
  const keepsHistory = useStore(choices.keepsHistory) !== false;
  // On only if each circle has it: with one of two set, it shows off, and a press turns it on for
  // both. An empty list passes as on, which is why the press checks hasCircles before it writes.
  const saysHome = keepsHistory && layers.every(({ blurAtHome }) => blurAtHome);
  useEffect(() => eachTimeOnline(choices.readHistory), [choices]);
  return (
    <Stack>
      <SectionTitle>Privacy</SectionTitle>
      <Group>
        <Row
          title="Say “Home” when I’m home"
          // Where home is, the backend learns from the history.
          sub={
            keepsHistory ? 'People see Home, not your neighbourhood.' : 'Needs your history: it tells where home is.'
          }
          right={
            <Toggle
              label="Say Home when I'm home"
              value={saysHome}
              disabled={!keepsHistory}
              onChange={() => void (hasCircles && choices.sayHome(!saysHome))}
            />
          }
        />
        <Row
          title="Keep 30 days of history"
          sub={keepsHistory ? 'Turning this off deletes your saved history.' : 'Off. Nothing is kept in any circle.'}
          right={
            <Toggle
              label="Keep 30 days of history"
              value={keepsHistory}
              onChange={(on) => void choices.keepHistory(on)}
            />
          }
        />
      </Group>
    </Stack>
  );
}
