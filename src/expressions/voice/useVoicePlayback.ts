import { useEffect, useState } from 'react';
import { parseLength } from '@/design/motion/maths';
import { useStore } from '@/store';
import { clock, nextSpeed, type Speed } from '../playback';
import { useSpeed } from './useSpeed';
import { createPlayedNote, type PlayedNote } from './playedNote';
import { voicePlayer } from './voicePlayer';

/** Where a voice note stands in the app. */
export type VoiceMessage = { roomId: string; messageId: string };

/** The notes of each room that go on while no view shows them. */
const kept = new Map<string, Map<string, PlayedNote>>();

function keptNote({ roomId, messageId }: VoiceMessage): PlayedNote {
  const ofRoom = kept.get(roomId) ?? new Map<string, PlayedNote>();
  const note = ofRoom.get(messageId) ?? createPlayedNote(voicePlayer);
  kept.set(roomId, ofRoom.set(messageId, note));
  return note;
}

/** Silences and forgets the voice notes of a room, for when its chat closes. */
export function endVoiceNotes(roomId: string): void {
  const notes = kept.get(roomId);
  kept.delete(roomId);
  notes?.forEach((note) => note.stop());
}

/** All that a view draws of a voice note. Places and lengths are in seconds. */
export type VoicePlaybackState = {
  /** There is something to play. */
  can: boolean;
  playing: boolean;
  dragging: boolean;
  /** Has a place of its own: playing, paused or dragged. */
  active: boolean;
  /** The place to show, which is the finger's while it drags. */
  place: number;
  duration: number;
  /** The clock at the place, or the length of a note that isn't active. */
  label: string;
  speed: Speed;
  /** Whether to offer another speed. */
  showPill: boolean;
  toggle(): void;
  goTo(seconds: number): void;
  cycleSpeed(): void;
  /** The width of the track, 0 until it is known. */
  width: number;
  /** For `VoiceTrack`. */
  track: { setWidth(width: number): void; drag(to: number | null): void };
};

/**
 * Plays a voice note. It falls silent when the view goes; with its message given it plays on, and keeps its place, until
 * `endVoiceNotes`. `length` is a text like 1:05.
 */
export function useVoicePlayback(
  uri: string | null | undefined,
  length: string,
  message?: VoiceMessage,
): VoicePlaybackState {
  const [own] = useState(() => createPlayedNote(voicePlayer));
  const note = message ? keptNote(message) : own;
  useEffect(() => own.stop, [own]);
  useEffect(() => () => note.drag(null), [note]); // a finger on a view that goes says nothing more
  const { status, at, drag, length: known } = useStore(note.state);
  const [speed, setSpeed] = useSpeed('voice');
  const [width, setWidth] = useState(0);
  const duration = known || parseLength(length);
  const place = drag ?? at;
  const active = status !== 'idle' || drag !== null;
  return {
    can: Boolean(uri),
    playing: status === 'playing',
    dragging: drag !== null,
    active,
    place,
    duration,
    label: active ? clock(place) : length,
    speed,
    showPill: Boolean(uri) && (status !== 'idle' || at > 0),
    toggle: () => void (uri && note.toggle(uri, duration)),
    goTo: (seconds) => note.goTo(seconds, duration),
    cycleSpeed: () => setSpeed(nextSpeed(speed)),
    width,
    track: { setWidth, drag: note.drag },
  };
}
