/*
 * Builds the sheets that ask the user something. Asking draws the title, the body and the panel in
 * the trivia colours, while LeaveSheet and AskSheet add their buttons and decide what closing
 * means. Whether a sheet is open is the caller's to keep: a press only calls back, and the sheet
 * stays until `open` turns false.
 */
import type { ReactNode } from 'react';
import { DangerPill } from '../sheet/DangerPill';
import { GameSheet } from '../sheet/GameSheet';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import { AccentPill, SecondaryPill } from './triviaButtons';

type AskingProps = { title: string; body: string; onClose: () => void; scrimCloses?: boolean; children: ReactNode };

/**
 * `sheet` is what remains of the props, `onClose` and `scrimCloses`, and goes to GameSheet as it
 * is. A prop added to AskingProps goes the same way unless it is taken out here.
 */
function Asking({ title, body, children, ...sheet }: AskingProps) {
  const { page, w, scrim } = useTrivia();
  const panel = { gap: 12, paddingTop: 22, backgroundColor: page, borderColor: w(0.14) };
  return (
    <GameSheet {...sheet} scrim={scrim} panel={panel} foot={38}>
      <GText size={22} lh={27} weight="700" accessibilityRole="header">
        {title}
      </GText>
      <GText size={14} lh={20} color={w(0.7)} style={{ marginBottom: 8 }}>
        {body}
      </GText>
      {children}
    </GameSheet>
  );
}

type LeaveProps = {
  open: boolean;
  onCancel: () => void;
  onLeave: () => void;
  title?: string;
  body: string;
  leaveLabel?: string;
};

/** Asks once more before the user leaves. */
export function LeaveSheet({ open, onCancel, onLeave, title = 'Leave this game?', body, leaveLabel }: LeaveProps) {
  // While closed nothing is mounted, so whatever state the sheet holds starts anew at each
  // opening.
  if (!open) return null;
  return (
    <Asking title={title} body={body} onClose={onCancel} scrimCloses>
      <DangerPill label={leaveLabel ?? 'Leave game'} onPress={onLeave} size={15} weight="700" />
      <SecondaryPill label="Cancel" onPress={onCancel} />
    </Asking>
  );
}

/**
 * `busy` turns off the two buttons and nothing else: `onNo` is still handed over as `onClose`.
 */
type AskProps = {
  open: boolean;
  title: string;
  body: string;
  yes: string;
  no: string;
  /** The answer is on its way. */
  busy: boolean;
  onYes: () => void;
  /** Also the phone's own way back. */
  onNo: () => void;
};

/** A question that wants an answer: a touch beside it does nothing. */
export function AskSheet({ open, title, body, yes, no, busy, onYes, onNo }: AskProps) {
  // `scrimCloses` is left out here, where LeaveSheet sets it.
  if (!open) return null;
  return (
    <Asking title={title} body={body} onClose={onNo}>
      <AccentPill label={yes} disabled={busy} onPress={onYes} />
      <SecondaryPill label={no} disabled={busy} onPress={onNo} />
    </Asking>
  );
}
