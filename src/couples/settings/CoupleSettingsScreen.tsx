import { router } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { report } from '@/backend/client/report';
import { EXPORT_CHAT_LABEL, exportChatHref } from '@/details/export/exportLink';
import { Enter } from '@/design/motion/Enter';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { type AccentKey, accentInk as inkOf, accentLabel, ACCENTS } from '@/design/tokens/accents';
import { DText } from '@/design/type/DText';
import type { Room } from '@/rooms/room';
import { renameRoom } from '@/rooms/roomsData';
import { useRooms } from '@/rooms/RoomsContext';
import { createTurns } from '@/turns';
import { IconExport, IconLeave } from '@/ui/classic/icons';
import { Shield } from '@/ui/parts/Shield';
import { setCoupleAccent } from '../data/accent';
import { RoomButton, TextAction } from '../kit/buttons';
import { RoomCard, RoomList, RoomSection } from '../kit/cards';
import { HexSwatch } from '../kit/choices';
import { accentInk, useCouplesInk } from '../kit/couplesInk';
import { RoomError, RoomNote } from '../kit/feedback';
import { FieldKicker, RoomField } from '../kit/fields';
import { RoomPage } from '../kit/RoomPage';
import { RoomRow } from '../kit/rows';
import { LockSettings } from '../lock/LockSettings';
import { useCouple } from '../room/CoupleContext';
import { pairName } from '../room/pairName';
import { WithoutRoom } from '../room/WithoutRoom';
import { STILL_OPEN, useLeaveCouple } from './useLeaveCouple';

const TITLE = 'Room settings';

/** The settings of the couple's room. */
export function CoupleSettingsScreen() {
  const { room, me } = useCouple();
  const [isLeaving, setIsLeaving] = useState(false);
  if (!room || !me) return <WithoutRoom title={TITLE} isLeaving={isLeaving} />;
  return <RoomSettings key={room.id} room={room} me={me} onLeaving={setIsLeaving} />;
}

type OnLeaving = (isLeaving: boolean) => void;

function RoomSettings({ room, me, onLeaving }: { room: Room; me: string; onLeaving: OnLeaving }) {
  const { partner } = useCouple();
  const p = useDev2();
  const { leave } = useCouplesInk();
  const [isAsking, setIsAsking] = useState(false);
  const scroll = useRef<ScrollView>(null);
  const lockAt = useRef(0);
  // What opens further down than the screen reaches comes into sight.
  useEffect(() => void (isAsking && scroll.current?.scrollToEnd()), [isAsking]);
  return (
    <RoomPage title={TITLE} scrollRef={scroll}>
      <Enter>
        <RoomName room={room} />
      </Enter>
      <Enter index={1}>
        <RoomColour roomId={room.id} me={me} />
      </Enter>
      <View onLayout={({ nativeEvent }) => void (lockAt.current = nativeEvent.layout.y)}>
        <Enter index={2}>
          <LockSettings
            me={me}
            partnerName={partner?.name ?? null}
            onPin={() => scroll.current?.scrollTo({ y: lockAt.current })}
          />
        </Enter>
      </View>
      <Enter index={3} style={styles.last}>
        <RoomList>
          <RoomRow
            icon={<IconExport size={17} color={accentInk(p)} />}
            title={EXPORT_CHAT_LABEL}
            onPress={() => router.navigate(exportChatHref(room.id))}
          />
          <RoomRow
            icon={<IconLeave size={17} color={leave} />}
            title="Leave the room"
            danger
            last
            onPress={() => setIsAsking(true)}
          />
        </RoomList>
        {isAsking && <LeaveCard roomId={room.id} onLeaving={onLeaving} onKeep={() => setIsAsking(false)} />}
      </Enter>
    </RoomPage>
  );
}

/** What a room is called that nobody has named. */
const UNNAMED = 'Us';
const ownName = (name: string) => (name === UNNAMED ? '' : name);

const notRenamed = {
  length: "Names can be up to 40 characters. The name didn't change.",
  'not-allowed': "You can't rename this room here. The name didn't change.",
  failed: "The name didn't change. Try again.",
};

function RoomName({ room }: { room: Room }) {
  const [message, setMessage] = useState<string | null>(null);
  const { myName, partner } = useCouple();
  const { refresh } = useRooms();
  const { muted } = useDev2();
  const [text, setText] = useState(ownName(room.name));
  const [isSaving, setIsSaving] = useState(false);
  const [isSaved, setIsSaved] = useState(false);
  const [stored, setStored] = useState<string | null>(null); // until the list of rooms has heard of it
  const [known, setKnown] = useState(room.name);
  if (known !== room.name) {
    setKnown(room.name);
    setStored(null);
  }
  const name = text.trim();
  const isChanged = name !== ownName(stored ?? room.name);

  async function save() {
    setIsSaving(true);
    setIsSaved(false);
    setMessage(null);
    const answer = await renameRoom(room.id, name || UNNAMED).catch((error: unknown) => {
      report(error, 'couples.settings.name');
      return { ok: false, why: 'failed' } as const;
    });
    setIsSaving(false);
    if (!answer.ok) return setMessage(notRenamed[answer.why]);
    setStored(answer.name);
    setText(ownName(answer.name));
    setIsSaved(true);
    await refresh();
  }

  return (
    <>
      <FieldKicker>Room name</FieldKicker>
      <RoomField
        label="Room name"
        placeholder={pairName(myName, partner?.name)}
        maxLength={40}
        value={text}
        onChangeText={(next) => {
          setText(next);
          setIsSaved(false);
        }}
      />
      {isChanged && (
        <RoomButton
          label={isSaving ? 'Saving…' : name ? 'Save name' : 'Use our names'}
          busy={isSaving}
          disabled={isSaving}
          onPress={() => void save()}
          style={styles.below}
        />
      )}
      {isSaved && !isChanged && (
        <DText s="body.sm" color={muted} aria-live="polite" style={styles.below}>
          Saved.
        </DText>
      )}
      {message && <RoomError>{message}</RoomError>}
    </>
  );
}

function RoomColour({ roomId, me }: { roomId: string; me: string }) {
  const [message, setMessage] = useState<string | null>(null);
  const { accent, reload } = useCouple();
  const { couplesAccent } = useTheme();
  const [chosen, setChosen] = useState<AccentKey | null>(null); // shows at once, and until the room has heard of it
  if (chosen && chosen === accent) setChosen(null);
  const picked = chosen ?? accent ?? couplesAccent;
  const [inTurn] = useState(createTurns); // who tries one colour after the other keeps the last

  async function choose(next: AccentKey) {
    setMessage(null);
    setChosen(next);
    try {
      await inTurn(() => setCoupleAccent(roomId, me, next));
      reload();
    } catch (error) {
      report(error, 'couples.settings.accent');
      setChosen((last) => (last === next ? null : last));
      setMessage("The colour didn't change. Try again.");
    }
  }

  return (
    <>
      <RoomSection title="Chat theme" />
      <View style={styles.below}>
        <RoomNote>Chosen together: the room's colour, for both of you.</RoomNote>
      </View>
      <View accessibilityRole="radiogroup" accessibilityLabel="Chat theme" style={styles.colours}>
        {ACCENTS.map((key) => (
          <HexSwatch
            key={key}
            colour={inkOf(key, 'dark').base}
            label={accentLabel(key)}
            picked={key === picked}
            onPress={() => void choose(key)}
          />
        ))}
      </View>
      {message && <RoomError>{message}</RoomError>}
    </>
  );
}

type LeaveCardProps = { roomId: string; onLeaving: OnLeaving; onKeep: () => void };

function LeaveCard({ roomId, onLeaving, onKeep }: LeaveCardProps) {
  const [message, setMessage] = useState<string | null>(null);
  const { partner } = useCouple();
  const { body } = useDev2();
  const leaveCouple = useLeaveCouple(roomId);
  const [isLeaving, setIsLeaving] = useState(false);

  async function leave() {
    setIsLeaving(true);
    onLeaving(true);
    setMessage(null);
    try {
      await leaveCouple();
    } catch (error) {
      report(error, 'couples.settings.leave');
      setMessage(STILL_OPEN);
      setIsLeaving(false);
      onLeaving(false);
    }
  }

  return (
    <RoomCard style={styles.card}>
      <FieldKicker>Leave the room</FieldKicker>
      <DText s="body.sm" color={body}>
        Leaving closes this room for both of you and deletes your chat, memories, plans, answers and games.
        {partner ? ` ${partner.name} will see that the room was closed, but not why.` : ''}
      </DText>
      <RoomButton
        variant="leave"
        label={isLeaving ? 'Closing the room…' : 'Close the room'}
        busy={isLeaving}
        disabled={isLeaving}
        onPress={() => void leave()}
      />
      {message && <RoomError>{message}</RoomError>}
      <TextAction label="Keep it open" disabled={isLeaving} onPress={onKeep} />
      <Shield />
    </RoomCard>
  );
}

const styles = StyleSheet.create({
  below: { marginTop: 10 },
  colours: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 14 },
  last: { marginTop: 28, gap: 12 },
  card: { gap: 12 },
});
