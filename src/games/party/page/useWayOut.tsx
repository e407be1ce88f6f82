import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { LeaveSheet } from '@/games/kit/trivia/sheets';
import { RoundButton } from '@/games/kit/trivia/triviaButtons';

export type Leaving = {
  /** Absent when the user can't leave now. */
  onLeave?: () => void;
  /** What leaving means for the others. */
  leaving: string;
  /** What leaving is called, where it isn't only that. */
  leavingIs?: string;
  /** For those without a seat, who only look on and go as they please. */
  onBack?: () => void;
};

/** The way out of a party game that is on: a button for its header, and what it asks a player, to lie over the page. */
export function useWayOut({ onLeave, leaving, leavingIs, onBack }: Leaving): {
  button: ReactNode;
  question: ReactNode;
} {
  const [isLeaving, setLeaving] = useState(false);
  const look = { size: 36, edge: true };
  const button = onLeave ? (
    <RoundButton
      {...look}
      glyph="✕"
      glyphSize={16}
      label={leavingIs ?? 'Leave the game'}
      onPress={() => setLeaving(true)}
    />
  ) : onBack ? (
    <RoundButton {...look} glyph="‹" label="Back" onPress={onBack} />
  ) : (
    <View style={{ width: 36 }} />
  );
  const question = (
    <LeaveSheet
      open={isLeaving && !!onLeave}
      onCancel={() => setLeaving(false)}
      onLeave={() => {
        setLeaving(false);
        onLeave?.();
      }}
      title={leavingIs && `${leavingIs}?`}
      leaveLabel={leavingIs}
      body={leaving}
    />
  );
  return { button, question };
}
