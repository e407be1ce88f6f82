/*
 * Shows the result that a caller holds: nothing for null, a RoomError for a failure, and otherwise
 * text that a screen reader announces politely.
 */
import { useCouplesInk } from '@/couples/kit/couplesInk';
import { RoomError } from '@/couples/kit/feedback';
import { DText } from '@/design/type/DText';

/** What came of the last try to plan something. */
export type Told = { text: string; isError: boolean } | null;

export function Outcome({ told }: { told: Told }) {
  const { word } = useCouplesInk();
  if (!told) return null;
  if (told.isError) return <RoomError>{told.text}</RoomError>;
  return (
    <DText s="body.sm" color={word} aria-live="polite">
      {told.text}
    </DText>
  );
}
