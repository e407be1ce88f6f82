/*
 * Shows the couple's info screen: names and calls on top, then dates, status and birthdays, chat
 * settings, privacy, and the way out of the room. `CoupleInfoScreen` waits until the room and both
 * people are known and hands them to `CoupleInfo`, which reads the dates and the status once for
 * the sections that share them. Changes to the status go through a switch held in `useStatus`.
 * Whether the user is leaving is held at the very top, because the room, and with it everything
 * below, can vanish while that is under way.
 */
import { router, useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useBirthday } from '@/account/birthdays/useBirthday';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { eachTimeOnline } from '@/backend/client/online';
import { report, reported } from '@/backend/client/report';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { useCalls } from '@/calls/CallContext';
import { CallSettings } from '@/calls/CallSettings';
import { Enter } from '@/design/motion/Enter';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { accentLabel } from '@/design/tokens/accents';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { birthdayAndSign } from '@/details/birthdayAndSign';
import { ChatRows } from '@/details/info/ChatRows';
import { useChatSide } from '@/details/info/useChatSide';
import { ChoiceSheet } from '@/details/kit/ChoiceSheet';
import { leaveWords } from '@/rooms/leaveWords';
import { ConfirmSheet } from '@/details/kit/ConfirmSheet';
import { QuickActions } from '@/details/kit/QuickActions';
import { useFittingLine } from '@/platform/screen/fittingLine';
import { createSettledSwitch } from '@/presence/sharing/settledSwitch';
import { useLedger } from '@/rooms/ledger/useLedger';
import type { Room, RoomPerson } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { IconCalendar, IconPalette, IconSearch } from '@/ui/classic/icons';
import { IconHeart, IconLock, IconPhone, IconVideo } from '@/ui/dev2/icons';
import type { Icon } from '@/ui/icon';
import { type CoupleDate, coupleDateValue } from '../data/dates';
import { type RelationshipStatus, STATUSES, statusLabel } from '../data/status';
import { readCoupleStatus, setRelationshipStatus } from '../data/statusData';
import { RoomButton } from '../kit/buttons';
import { RoomList, RoomSection } from '../kit/cards';
import { accentInk } from '../kit/couplesInk';
import { RoomError } from '../kit/feedback';
import { PairHexes } from '../kit/PairHex';
import { roomSpace, roomType } from '../kit/plans/sizes';
import { RoomPage } from '../kit/RoomPage';
import { RoomRow } from '../kit/rows';
import { readConfig } from '../lock/lockDevice';
import { isAwaited } from '../room/CoupleAwaited';
import { useCouple } from '../room/CoupleContext';
import { roomTitle, splitTitle } from '../room/roomTitle';
import { useCoupleCall } from '../room/useCoupleCall';
import { WithoutRoom } from '../room/WithoutRoom';
import { roughly } from './roughly';
import { OurDates, useCoupleDates } from './OurDates';
import { STILL_OPEN, useLeaveCouple } from './useLeaveCouple';

const TITLE = 'Couples info';

/** All about the two of them, and the way to whatever their room can do. */
export function CoupleInfoScreen() {
  // `room`, `me` and `partner` may be missing here. Past the guard below they are not, so the
  // sections take them as plain props and don't check again.
  const { phase, room, me, partner, reload } = useCouple();
  // Held here and not in `Leave`: when the room goes, `CoupleInfo` is unmounted with its state,
  // and `WithoutRoom` still has to know that the user was leaving.
  const [isLeaving, setIsLeaving] = useState(false);
  // Runs each time the screen comes into focus, and again if another room takes this one's place
  // while it is in front.
  useFocusEffect(useCallback(() => reload(), [room?.id]));
  if (isAwaited(phase) || !room || !partner || !me) return <WithoutRoom title={TITLE} isLeaving={isLeaving} />;
  // The key makes another room start afresh. `useStatus` builds its switch once for the room it
  // first sees, and without the key it would go on reading that one's status.
  return <CoupleInfo key={room.id} room={room} me={me} partner={partner} onLeaving={setIsLeaving} />;
}

type Props = { room: Room; me: string; partner: RoomPerson; onLeaving: (isLeaving: boolean) => void };

function CoupleInfo({ room, me, partner, onLeaving }: Props) {
  // The room's own accent comes first. The one from the theme stands in only while the room has
  // none.
  const { accent } = useCouple();
  const { couplesAccent } = useTheme();
  // The disappearing time shown below comes from `room`, so the rooms are fetched anew after
  // `ChatRows` has changed it.
  const { refresh } = useRooms();
  const side = useChatSide(room.id);
  // Dates and status are read here because two places need each: the line under the names, and the
  // section where it is shown in full.
  const dates = useCoupleDates(room.id);
  const status = useStatus(room.id);
  return (
    <RoomPage title={TITLE}>
      <Enter>
        <Head room={room} me={me} partner={partner} line={lineOf(status.status, dates.dates)} />
      </Enter>
      <Enter index={1}>
        <OurDates roomId={room.id} {...dates} />
      </Enter>
      <Enter index={2}>
        <YouTwo me={me} partner={partner} status={status} />
      </Enter>
      <Enter index={3}>
        <ChatRows
          chatId={room.id}
          side={side}
          disappear={room.disappearSeconds}
          canChangeDisappear
          onDisappearChanged={refresh}
          theme={{
            value: accentLabel(accent ?? couplesAccent),
            detail: "Chosen together: the room's colour, for both of you.",
            onPress: openSettings,
          }}
        />
      </Enter>
      <Enter index={4}>
        <Privacy me={me} disappearSeconds={room.disappearSeconds} />
        <Leave room={room} partner={partner} onLeaving={onLeaving} />
      </Enter>
    </RoomPage>
  );
}

/**
 * Shared by the theme, lock and settings rows, which all lead to the same screen.
 */
const openSettings = () => router.navigate('/couples/settings');

/** As in "Married · since 14 February 2019". */
function lineOf(status: RelationshipStatus | null | undefined, dates: readonly CoupleDate[] | null): string {
  // While the dates load, or when none is of the kind "together", that half is left out. With a
  // date alone the line is "since 14 February 2019", with neither half it is empty and `Head`
  // draws no line at all.
  const together = dates?.find(({ kind }) => kind === 'together');
  return [statusLabel(status), together && `since ${coupleDateValue(together)}`].filter(Boolean).join(' · ');
}

/**
 * `usePersonPhoto` is a hook called inside the JSX below. Both calls must stay outside any
 * condition, or the order of hooks would change between renders.
 */
function Head({ room, me, partner, line }: Omit<Props, 'onLeaving'> & { line: string }) {
  const p = useDev2();
  const { myName } = useCouple();
  const notice = useStore(useCalls().notice);
  const { call, calling, error } = useCoupleCall(useLedger(room.id).entries);
  // The title comes in two parts so that the tail can stand in a heavier weight. With no tail,
  // neither the space nor the inner text is drawn.
  const { lead, tail } = splitTitle(roomTitle(room.name, myName, partner.name));
  const names = useFittingLine({ lines: 2, least: 0.6 });
  // A failed call from this screen comes before the general call notice, and a notice that belongs
  // to another room is not shown here.
  const said = error ?? (notice?.id === room.id ? notice.text : null);
  return (
    <View style={styles.head}>
      <PairHexes
        size="info"
        me={{ name: myName, uri: usePersonPhoto(me) }}
        partner={{ name: partner.name, tone: partner.tone, uri: usePersonPhoto(partner.userId) }}
      />
      <DText
        weight="300"
        accessibilityRole="header"
        maxFontSizeMultiplier={1.25}
        {...names}
        style={[roomType.name28, styles.centred]}
      >
        {lead}
        {tail ? <Text style={faceOf('600')}> {tail}</Text> : null}
      </DText>
      {line !== '' && (
        <DText s="body.sm" color={p.muted} style={styles.centred}>
          {line}
        </DText>
      )}
      <View style={styles.wide}>
        <QuickActions
          ink={accentInk(p)}
          actions={[
            { key: 'call', label: 'Call', glyph: IconPhone, disabled: calling, onPress: () => void call('audio') },
            { key: 'video', label: 'Video', glyph: IconVideo, disabled: calling, onPress: () => void call('video') },
            {
              key: 'search',
              label: 'Search',
              glyph: IconSearch,
              // The `[id]` in the path is filled from `params`, so the search opens for this room.
              onPress: () => router.navigate({ pathname: '/chat-search/[id]', params: { id: room.id } }),
            },
          ]}
        />
      </View>
      {said && <RoomError>{said}</RoomError>}
      <CallSettings roomId={room.id} />
    </View>
  );
}

/** What the two are to each other, as the user has just put it: null for nothing, undefined until it is known. */
function useStatus(roomId: string) {
  // The initializer runs once per mount, so renders share one switch and what it holds isn't lost.
  // It starts as undefined, which the row shows as "…", and not as null, which would claim that
  // nothing is set.
  const [held] = useState(() =>
    createSettledSwitch<RelationshipStatus | null | undefined>(undefined, () => readCoupleStatus(roomId)),
  );
  const [message, setMessage] = useState<string | null>(null);
  // What `eachTimeOnline` returns becomes the effect's cleanup. A read that fails is passed to
  // `reported` and sets no message, since the user didn't ask for it.
  useEffect(() => eachTimeOnline(() => held.refresh().catch(reported('couplesInfo.status'))), [held]);

  // Catches its own failures, so a caller may drop the promise. The switch gets two functions: one
  // gives the value to show, whatever stood there before, and the other saves it. An earlier error
  // is cleared first.
  async function pick(next: RelationshipStatus | null) {
    setMessage(null);
    try {
      await held.change(
        'status',
        () => next,
        () => setRelationshipStatus(roomId, next),
      );
    } catch (error) {
      report(error, 'couplesInfo.setStatus');
      setMessage(humanError(error, "Your status didn't change. Try again."));
    }
  }
  return { status: useStore(held.shown), message, pick };
}

/**
 * The extra choice has null as its value, so picking it goes the same way as any other and saves
 * null as the status.
 */
const statuses = [...STATUSES, { value: null, label: 'Not set' }];

type YouTwoProps = Pick<Props, 'me' | 'partner'> & { status: ReturnType<typeof useStatus> };

/**
 * Three states are told apart for the status and for both birthdays: undefined is still loading
 * and shows "…", a value is put into words, and one without words gets a sentence or "Not set" in
 * its place.
 */
function YouTwo({ me, partner, status: { status, message, pick } }: YouTwoProps) {
  const [isChoosing, setIsChoosing] = useState(false);
  const theirs = useBirthday(partner.userId);
  const mine = useBirthday(me);
  const { name } = partner;
  return (
    <>
      <RoomSection title="You two" />
      <RoomList style={styles.list}>
        <RoomRow
          icon={<RowGlyph icon={IconHeart} />}
          title="Relationship status"
          detail={status === undefined ? '…' : (statusLabel(status) ?? 'Not set')}
          onPress={() => setIsChoosing(true)}
        />
        <RoomRow
          icon={<RowGlyph icon={IconCalendar} />}
          title={`${name}'s birthday`}
          detail={theirs === undefined ? '…' : (birthdayAndSign(theirs) ?? `${name} hasn't added a birthday.`)}
          chevron={false}
        />
        <RoomRow
          icon={<RowGlyph icon={IconCalendar} />}
          title="Your birthday"
          detail={
            mine === undefined
              ? '…'
              : (birthdayAndSign(mine) ?? 'Add it on your profile. Your partner never sees the year.')
          }
          onPress={() => router.navigate('/you-profile')}
          last
        />
      </RoomList>
      {message && <RoomError>{message}</RoomError>}
      {isChoosing && (
        <ChoiceSheet
          title="Relationship status"
          note={`${name} sees it too, and your chat says when it changes.`}
          choices={statuses}
          value={status ?? null}
          onPick={(next) => {
            // The sheet closes before the saving is done. An error therefore appears under the
            // list, where `message` is drawn, and not behind an open sheet.
            setIsChoosing(false);
            void pick(next);
          }}
          onClose={() => setIsChoosing(false)}
        />
      )}
    </>
  );
}

/**
 * Reads the theme through a hook, so it has to be rendered as a component and not called as a
 * function.
 */
const RowGlyph = ({ icon: Glyph }: { icon: Icon }) => (
  <Glyph size={17} strokeWidth={1.7} color={accentInk(useDev2())} />
);

/**
 * Both null and 0 seconds count as no timer, and the row then describes the secret chat instead of
 * giving a time.
 */
function Privacy({ me, disappearSeconds }: { me: string; disappearSeconds: number | null }) {
  const lock = useLockLine(me);
  return (
    <>
      <RoomSection title="Privacy" />
      <RoomList style={styles.list}>
        <RoomRow
          icon={<RowGlyph icon={IconLock} />}
          title="Secret chat"
          detail={
            disappearSeconds ? `Disappearing · ${roughly(disappearSeconds)}` : 'End-to-end encrypted, with a timer'
          }
          onPress={() => router.navigate('/couples/secret')}
        />
        <RoomRow icon={<RowGlyph icon={IconLock} />} title="Room lock" detail={lock} onPress={openSettings} />
        <RoomRow
          icon={<RowGlyph icon={IconPalette} />}
          title="Room settings"
          detail="Name, colour, export"
          onPress={openSettings}
          last
        />
      </RoomList>
    </>
  );
}

/** The user's own lock on this phone, read whenever the screen comes to the front: it is set on another one. */
function useLockLine(me: string): string {
  // "…" stands only until the first read. On later visits the old line stays until the new answer
  // is in.
  const [line, setLine] = useState('…');
  useFocusEffect(
    useCallback(() => {
      // Each focus has its own flag, which the cleanup turns off on blur or when the user changes.
      // An answer that comes later is dropped and can't overwrite a newer one.
      let isCurrent = true;
      readConfig().then(
        (config) => {
          const on = config?.bio ? 'PIN and fingerprint' : 'PIN';
          // The phone holds one config, which may be another user's. If it was set by someone
          // other than `me`, the line is "Off", even where that config has a PIN and fingerprint.
          if (isCurrent) setLine(config?.user === me ? on : 'Off');
        },
        (error) => {
          report(error, 'couplesInfo.lock');
          if (isCurrent) setLine('Off');
        },
      );
      return () => void (isCurrent = false);
    }, [me]),
  );
  return line;
}

function Leave({ room, partner, onLeaving }: Omit<Props, 'me'>) {
  const [isAsking, setIsAsking] = useState(false);
  const [error, setError] = useFailure();
  const leave = useLeaveCouple(room.id);

  // Never rejects: the sheet learns from true or false how it went, and on false it stays open to
  // show `error`.
  async function confirm(): Promise<boolean> {
    setError(null);
    // Set before the room is left, because the room may disappear before `leave` returns, and the
    // screen that takes over must already know why.
    onLeaving(true);
    try {
      await leave();
      return true;
    } catch (failure) {
      report(failure, 'couplesInfo.leave');
      // The room is still there, so the flag is taken back. Otherwise a room that went missing
      // later would look as if the user were leaving it.
      onLeaving(false);
      setError(STILL_OPEN);
      return false;
    }
  }

  return (
    <>
      <RoomButton
        variant="leave"
        label="Leave the room"
        onPress={() => {
          // Cancelling the sheet keeps the last error, so it is cleared here, or a sheet opened
          // again would start with an old failure.
          setError(null);
          setIsAsking(true);
        }}
        style={{ marginTop: roomSpace.g20 }}
      />
      {isAsking && (
        <ConfirmSheet
          {...leaveWords(room, [partner.name])}
          error={error}
          onConfirm={confirm}
          onCancel={() => setIsAsking(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: 8 },
  centred: { textAlign: 'center' },
  wide: { alignSelf: 'stretch' },
  list: { marginTop: 10 },
});
