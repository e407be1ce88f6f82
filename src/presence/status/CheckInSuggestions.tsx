/*
 * Offers check-ins that fit the moment as chips, and sends one to the partner when it is pressed.
 * The suggestions are worked out anew on each drawing from messages, check-ins, entries, settings
 * and the time; state holds only what was sent, hidden or is on its way. Until the settings and
 * the room are read, or patience runs out, an invisible row keeps the place. What comes later than
 * that brings no suggestions, but the trailing chips are drawn all the same.
 */
import { type ReactNode, useEffect, useReducer, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { report } from '@/backend/client/report';
import { sendFlares } from '@/backend/data/checkIns';
import { createIds } from '@/backend/data/storeOnce';
import { checkInLine, type Flare, FLARE_TITLE, type FlareKind } from '@/backend/models/checkIns';
import type { Message } from '@/backend/models/message';
import { RoomChip } from '@/couples/kit/RoomChip';
import { Enter, Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { screenReader } from '@/platform/keys/screenReader';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import type { Room } from '@/rooms/room';
import { DEFAULT_PREFS, type NotificationPrefs } from '@/settings/notifications/notificationPrefs';
import { readPrefs } from '@/settings/notifications/readPrefs';
import { IconClose } from '@/ui/dev2/icons';
import { SideStrip } from '@/ui/parts/SideStrip';
import { isDarkAt } from '@/rooms/ledger/presence';
import { useInTime } from '@/ui/useInTime';
import { usePassingWords } from '@/ui/usePassingWords';
import { checkInsFor } from './checkInRooms';
import { inQuietHours } from './quietHours';
import { lastCheckIns, suggestCheckIns } from './suggestCheckIns';

const MESSAGES_READ = 50;
/**
 * Three minutes.
 */
const SUGGEST_EVERY_MS = 180_000;
const NOTE_MS = 5_000;
/** The other chips wait for the suggestions no longer. */
const PATIENCE_MS = 1_000;
/**
 * Three hours.
 */
const HIDE_MS = 3 * 3_600_000;

type Props = {
  room: Pick<Room, 'id' | 'kind' | 'memberId'>;
  partner: { memberId: string; name: string; userId: string | null };
  /** Oldest first. */
  messages: readonly Message[];
  /** The room's check-ins, in both directions. */
  flares: readonly Flare[];
  /** Both are as the backend has them. */
  isRead: boolean;
  /** Of both, the user's own included. */
  entries: readonly Pick<LedgerEntry, 'darkUntil'>[];
  /** Draws what follows the chips, and is told their titles. */
  trailing?: (titles: string[]) => ReactNode;
};

/** Check-ins that fit the moment, to send to the partner with one tap. */
export function CheckInSuggestions({ room, partner, messages, flares, isRead, entries, trailing }: Props) {
  const now = useSuggestTime();
  const prefs = usePrefs();
  // Both the settings and the room's data have to be there within the second. Only 'in time' lets
  // suggestions through below.
  const standing = useInTime(prefs !== null && isRead, PATIENCE_MS);
  // When each kind was last sent from here. It goes into `lastCheckIns` beside `flares`, so a chip
  // can go at once, before the new check-in shows up there.
  const [sent, setSent] = useState<ReadonlyMap<FlareKind, number>>(new Map());
  // Which set of suggestions was hidden, and when.
  const [hidden, hide] = useState({ key: '', at: 0 });
  const [sending, setSending] = useState<FlareKind | null>(null);
  const [withId] = useState(createIds);
  const isSending = useRef(false); // two presses can come before anything is drawn again
  const [note, say] = usePassingWords(NOTE_MS);

  // The last 50 are the newest, as messages come oldest first. A deleted message or one that isn't
  // text keeps its time and sender but loses its words. `quiet` also stands for settings that are
  // missing or came too late, and one dark entry of either person is enough for `dark`.
  const found = suggestCheckIns({
    now: new Date(now),
    messages: messages.slice(-MESSAGES_READ).map(({ kind, body, deletedAt, createdAt, senderMemberId }) => ({
      body: kind === 'text' && !deletedAt ? body : null,
      createdAt,
      fromSelf: senderMemberId === room.memberId,
    })),
    lastByKind: lastCheckIns(flares, sent),
    kinds: checkInsFor(room.kind),
    partnerName: partner.name,
    quiet: standing !== 'in time' || !prefs || inQuietHours(prefs, new Date(now)),
    dark: entries.some(({ darkUntil }) => isDarkAt(darkUntil, now)),
  });
  // The kinds in their order, such as 'home_safe|free_to_talk'. As the key of `Enter` it makes a
  // changed set mount anew, and hiding is tied to it.
  const key = found.map(({ kind }) => kind).join('|');
  // Hiding holds for this very set only: when other kinds fit, the row is back before the three
  // hours are over.
  const shown = hidden.key === key && now - hidden.at < HIDE_MS ? [] : found;

  async function send(kind: FlareKind) {
    if (isSending.current) return;
    isSending.current = true;
    setSending(kind);
    // Takes the old note away first. `Note` then mounts anew, so a result in the same words as the
    // last is announced again.
    say(null);
    const title = FLARE_TITLE[kind];
    // One partner goes in, so only the first result matters. It may be undefined, hence `result?.`
    // below.
    const [result] = await sendFlares(room.id, room.memberId, kind, title, [partner], withId);
    // Copied, because React doesn't redraw for a Map that was changed in place. After a failure
    // nothing is noted, and the chip stays for another try.
    if (result?.ok) setSent((before) => new Map(before).set(kind, Date.now()));
    say(result?.ok ? `${title} sent to ${partner.name}.` : checkInLine(result, partner.name));
    isSending.current = false;
    setSending(null);
  }

  // Has to come after all the hooks above, which must run in the same order on every drawing.
  if (standing === 'awaited') return <Awaited />;
  // With `trailing` the strip is drawn even without suggestions, since other chips live in it.
  if (shown.length === 0 && !note && !trailing) return null;
  return (
    <View style={styles.column}>
      <SideStrip reach={6} contentContainerStyle={[styles.row, styles.centred]}>
        {shown.length > 0 && (
          <Enter key={key} style={styles.row}>
            {shown.map(({ kind, reason }) => (
              <RoomChip
                key={kind}
                label={kind === sending ? 'Sending…' : FLARE_TITLE[kind]}
                accessibilityLabel={`Send ${FLARE_TITLE[kind]} to ${partner.name}. ${reason}`}
                onPress={() => void send(kind)}
              />
            ))}
            <HideButton onPress={() => hide({ key, at: Date.now() })} />
          </Enter>
        )}
        {trailing?.(shown.map(({ kind }) => FLARE_TITLE[kind]))}
      </SideStrip>
      {note && <Note>{note}</Note>}
    </View>
  );
}

/** As high as the chips: they all come together, or one would push another from under a finger. */
const Awaited = () => (
  <View aria-hidden style={[styles.column, styles.awaited]}>
    <RoomChip label=" " />
  </View>
);

/**
 * The icon is only 16 wide; `hitSlop` makes the area that takes a press larger than what is seen.
 */
function HideButton({ onPress }: { onPress: () => void }) {
  const { muted } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel="Hide these suggestions for now"
      hitSlop={space.g12}
      onPress={onPress}
    >
      <IconClose size={16} color={muted} />
    </Press>
  );
}

function Note({ children }: { children: string }) {
  const { muted } = useDev2();
  // Announced when the note appears and whenever its words change, as a screen reader may not
  // notice text that just turns up.
  useEffect(() => screenReader.announce(children), [children]);
  return (
    <DText s="small" color={muted} style={styles.note}>
      {children}
    </DText>
  );
}

const clock = () => Date.now();

/** The time to suggest for. Every few minutes it draws the row anew, also when nothing else has changed. */
function useSuggestTime(): number {
  'use no memo'; // or the first answer would be kept
  // The count itself is never read. It only has to change, so that React draws again.
  const [, draw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    const beat = setInterval(draw, SUGGEST_EVERY_MS);
    return () => clearInterval(beat);
  }, []);
  // Read on every drawing, not just at the beat, so a new message is also judged by the present
  // time.
  return clock();
}

/** The user's notification settings, or none until they are read. When they can't be, nothing is quiet. */
function usePrefs(): NotificationPrefs | null {
  const [prefs, setPrefs] = useState<NotificationPrefs | null>(null);
  // Read once per mounting; settings changed later count only when the row is mounted again. The
  // defaults after a failure matter, since null would keep the suggestions away for good.
  useEffect(() => {
    readPrefs().then(setPrefs, (error: unknown) => {
      report(error, 'couples.suggest.prefs');
      setPrefs(DEFAULT_PREFS);
    });
  }, []);
  return prefs;
}

/**
 * `awaited` hides by opacity, which leaves the height in the layout; taking the row out would let
 * the page jump when the chips come.
 */
const styles = StyleSheet.create({
  column: { gap: space.g6, paddingTop: space.g8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.g8 },
  awaited: { opacity: 0 },
  centred: { flexGrow: 1, justifyContent: 'center' },
  note: { textAlign: 'center' },
});
