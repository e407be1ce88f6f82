/*
 * Draws the status line and the cards that ask or tell the user something in a Watch room. Its
 * components take the room from `useWatching`, subscribe to its stores and build their text from
 * the current values. The offers return null while their store is empty, so they can stay mounted
 * all the time. Presses go straight to methods of the room. No state is kept here, so a card
 * disappears only when the room changes the store behind it.
 */
import { RoomButton, TextAction } from '@/couples/kit/buttons';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { useStore } from '@/store';
import { useSpokenComers } from '@/ui/useSpokenComers';
import { clockOfSeconds, itemTitle } from '../rules/items';
import { circleHereLine } from '../rules/words';
import { Line, Note, NoteTitle } from './texts';
import { useWatching, useWatchWords } from './WatchContext';

/** Who else is in this room's Watch. */
export function HereLine() {
  const { room, circle } = useWatching();
  const { body, faint } = useDev2();
  const here = useStore(room.here);
  const partner = useStore(room.partner);
  // Undefined when nobody else is here, which gives the faint colour and, in a room for two, the
  // "isn't here" text. A circle passes the whole list to `circleHereLine` instead.
  const [other] = here;
  const names = here.map(({ name }) => name);
  useSpokenComers(names);
  return (
    <DText s="body.sm" color={other ? body : faint}>
      {circle !== null ? circleHereLine(here) : other ? partnerLine(other) : `${partner} isn't here right now`}
    </DText>
  );
}

type Other = { name: string; alone: { title: string; at: number } | null };

const partnerLine = ({ name, alone }: Other) =>
  alone ? `${name} is watching ${alone.title} on their own, at ${clockOfSeconds(alone.at)}` : `${name} is here too`;

/** Nobody else is here for what has just started. */
export function AwayPrompt() {
  const { room } = useWatching();
  const away = useStore(room.away);
  const { awayTitle, awayBody } = useWatchWords();
  if (!away) return null;
  return (
    <Note>
      <NoteTitle>{awayTitle}</NoteTitle>
      <Line>{awayBody}</Line>
      <RoomButton label="Wait for them" onPress={() => void room.waitForThem()} />
      <RoomButton variant="quiet" label="Watch alone now" onPress={room.watchAloneNow} />
    </Note>
  );
}

/** Somebody has started something for everyone, while the user watches alone. */
export function LoadOffer() {
  const { room } = useWatching();
  const offer = useStore(room.loadOffer);
  const { startedFor } = useWatchWords();
  if (!offer) return null;
  return (
    <Note>
      <Line spoken>{startedFor(offer.name, itemTitle(offer.item))}</Line>
      <RoomButton label="Join them" onPress={room.joinThem} />
      <TextAction label="Keep watching alone" onPress={room.keepWatchingAlone} />
    </Note>
  );
}

/** Goes on where the user stopped, or begins anew. */
export function ResumeOffer() {
  const { room } = useWatching();
  const offer = useStore(room.resumeOffer);
  if (!offer) return null;
  // Formatted once, so the sentence and the button name the same position.
  const clock = clockOfSeconds(offer.at);
  return (
    <Note>
      <NoteTitle>{itemTitle(offer.item)}</NoteTitle>
      <Line>{`You stopped at ${clock}.`}</Line>
      <RoomButton label={`Continue from ${clock}`} onPress={() => room.resume(false)} />
      <RoomButton variant="quiet" label="Start again" onPress={() => room.resume(true)} />
    </Note>
  );
}

/** What has happened just now, and whether anybody was told. */
export function Notices() {
  const { room } = useWatching();
  const waited = useStore(room.waited);
  const notice = useStore(room.notice);
  // The array has two fixed places, so the index is a stable key: `waited` is 0 and `notice` is 1,
  // even while the other is null. Only null hides a note.
  return [waited, notice].map(
    (text, i) =>
      text !== null && (
        <Note key={i}>
          <Line spoken>{text}</Line>
        </Note>
      ),
  );
}
