import { inviteDestination } from '@/backend/models/inviteCard';
import { FLOWS } from '@/ui/flows/flows';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { kindOf } from '../joinRequests';

/** Leaves what waited for an answer for the room that the answer was about. */
export function useFinishAnswer() {
  const finish = useFinishFlow();
  return (kind: string, roomId: string) =>
    finish(inviteDestination({ kind: kindOf(kind), circleId: roomId }), FLOWS.answerRequest);
}
