/*
 * Shows one row that leads to the invitations, worded by what `useWaiting` counts; the badge
 * appears when something waits for the user.
 */
import { router } from 'expo-router';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { Badge } from '@/ui/dev2/Badge';
import { IconChevron } from '@/ui/dev2/icons';
import { washBanner } from '@/ui/dev2/settings/WashBanner';
import { Row } from '@/ui/parts/Row';
import { useWaiting } from './useWaiting';

/** Leads to what waits for an answer, the user's own or that of others. */
export function Invitations() {
  const palette = useDev2();
  const waiting = useWaiting();
  return (
    <Row
      look={washBanner(palette)}
      icon={waiting.forMe > 0 && <Badge large count={waiting.forMe} />}
      title={lineFor(waiting)}
      end={<IconChevron size={16} color={palette.accent.text} />}
      onPress={() => router.navigate('/invitations')}
    />
  );
}

/**
 * What the user must answer goes before what they have sent: 2 for them and 5 sent gives "2
 * invitations waiting for your answer", and the 5 go unmentioned.
 */
function lineFor({ forMe, sent }: { forMe: number; sent: number }): string {
  if (forMe === 1) return 'Invitation waiting for your answer';
  if (forMe > 1) return `${forMe} invitations waiting for your answer`;
  return sent > 0 ? 'Your request is waiting' : 'Invitations';
}
