/*
 * Shows a circle's info page and starts what can be done from there: calls, navigation, clearing,
 * leaving and reporting. The room and its members come in as props, and both the header count and
 * the list of people are derived from that one member array. Whether the user is an admin and
 * whether the circle is of friends or family decide which actions and rows appear. The three
 * destructive rows only set a shared `sheet` state, and the matching sheet does the work once
 * confirmed. Leaving ends the whole flow, whereas the other sheets return to this page.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { CallSettings } from '@/calls/CallSettings';
import { IconFlag } from '@/conversation/base/glyphs';
import { ReportSheet } from '@/conversation/overlays/ReportSheet';
import { counted } from '@/counted';
import { space } from '@/design/tokens/dev2Scales';
import { loadNear } from '@/platform/screen/nearScreens';
import { leaveWords } from '@/rooms/leaveWords';
import type { Room, RoomMember } from '@/rooms/room';
import { useRoomStores } from '@/rooms/RoomsContext';
import { leaveRoom } from '@/rooms/roomsData';
import { IconLeave, IconTarget } from '@/ui/classic/icons';
import { IconBubble, IconPerson } from '@/ui/dev2/icons';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { GGames } from '@/ui/people/glyphs';
import { xs } from '../kit/chatx';
import { ConfirmSheet } from '../kit/ConfirmSheet';
import { ContactHead, MemberHex } from '../kit/people';
import { type QuickAction, QuickActions } from '../kit/QuickActions';
import { AppIcon, GlassList, GlassRow, RowIcon, RowTag } from '../kit/rows';
import { Shell } from '../kit/Shell';
import { XKicker, XLine } from '../kit/texts';
import { ChatRows } from './ChatRows';
import { ClearSheet } from './ClearSheet';
import { IconAdd, IconWatch } from './glyphs';
import { useAttempt } from './useAttempt';
import { useCallRoom } from './useCallRoom';
import { useChatSide } from './useChatSide';
import { WatchControlSection } from './WatchControlSection';

/**
 * `members` includes the user's own entry, marked `isSelf`. Code that means the other people has
 * to filter it out first.
 */
type Props = { room: Room; members: readonly RoomMember[] };

/** A circle: how to reach it, its chat, and who is in it. */
export function CircleInfo({ room, members }: Props) {
  const { id, name, isAdmin, disappearSeconds } = room;
  const { refresh, select } = useRoomStores();
  // Read once here and used twice: ChatRows shows it, and its `prefs.available` decides whether
  // the "Clear chat" row exists.
  const side = useChatSide(id);
  const { notice, call } = useCallRoom(id);
  // One value for all three sheets, so two of them can't be open at once. Null means none is.
  const [sheet, setSheet] = useState<'clear' | 'leave' | 'report' | null>(null);
  // With three members including the user, `others` holds two while `size` below still counts
  // three. An empty `others` disables both call buttons, as there is nobody to ring.
  const others = members.filter(({ isSelf }) => !isSelf);
  const size = counted(members.length, 'member');
  const people = others.map((other) => ({ userId: other.userId, name: other.name }));
  // Takes the kind first and returns the press handler, so `dial('audio')` in the action list
  // builds a function and doesn't start a call. The promise is dropped with `void`; what the user
  // should read about the call arrives through `notice`.
  const dial = (kind: 'audio' | 'video') => () => void call({ id, name, group: true, people }, kind);
  // Games, Watch, Plans and the Watch control section all hang on this one flag, so other kinds of
  // room get none of them.
  const hasGames = room.kind === 'friends' || room.kind === 'family';
  useEffect(() => {
    // These are the screens behind the Games and Watch actions. Circles without those actions skip
    // the loading.
    if (hasGames) loadNear('games/[circle]', 'watch/[id]');
  }, [hasGames]);
  const invite = () => router.navigate({ pathname: '/invite', params: { id } });
  const manage = () => router.navigate(`/members/${id}`);
  // The path `/shared` carries no room id, so the circle is selected in the store before
  // navigating. In the other order the screen could open while another room is still selected.
  const plans = () => {
    select(id);
    router.navigate('/shared');
  };
  // An action that doesn't apply is `false` in this list and is filtered out before QuickActions
  // gets it. A friends or family circle ends up with eight actions, any other with five. "Add"
  // opens the invite screen for admins and the member screen for everybody else.
  const actions: (QuickAction | false)[] = [
    { key: 'message', label: 'Message', glyph: IconBubble, onPress: () => router.navigate(`/thread/${id}`) },
    { key: 'audio', label: 'Audio', glyph: 'phone', disabled: others.length === 0, onPress: dial('audio') },
    { key: 'video', label: 'Video', glyph: 'video', disabled: others.length === 0, onPress: dial('video') },
    { key: 'add', label: 'Add', glyph: IconAdd, onPress: isAdmin ? invite : manage },
    hasGames && {
      key: 'games',
      label: 'Games',
      glyph: GGames,
      // The route's parameter is called `circle` here, unlike the `id` that chat search takes.
      onPress: () => router.navigate({ pathname: '/games/[circle]', params: { circle: id } }),
    },
    hasGames && { key: 'watch', label: 'Watch', glyph: IconWatch, onPress: () => router.navigate(`/watch/${id}`) },
    hasGames && { key: 'plans', label: 'Plans', glyph: IconTarget, onPress: plans },
    {
      key: 'search',
      label: 'Search',
      glyph: 'search',
      onPress: () => router.navigate({ pathname: '/chat-search/[id]', params: { id } }),
    },
  ];

  return (
    <Shell title="Circle info">
      <ContactHead name={name} tone="gold" rest={size} />
      <QuickActions actions={actions.filter((action) => action !== false)} />
      {notice && <XLine center>{notice}</XLine>}
      <CallSettings roomId={id} />
      <ChatRows
        chatId={id}
        side={side}
        disappear={disappearSeconds}
        canChangeDisappear={isAdmin}
        onDisappearChanged={refresh}
      />
      <XKicker style={styles.kicker}>{size}</XKicker>
      <People room={room} members={members} onInvite={invite} onManage={manage} />
      {hasGames && <WatchControlSection key={id} roomId={id} members={members} />}
      <GlassList style={styles.next}>
        {side.prefs.available && (
          <GlassRow danger icon={<RowIcon danger name="bin" />} label="Clear chat" onPress={() => setSheet('clear')} />
        )}
        <GlassRow
          danger
          icon={<AppIcon danger icon={IconLeave} />}
          label={`Leave ${name}`}
          onPress={() => setSheet('leave')}
        />
        <GlassRow
          danger
          last
          icon={<AppIcon danger icon={IconFlag} />}
          label={`Report ${name}`}
          onPress={() => setSheet('report')}
        />
      </GlassList>
      {sheet === 'clear' && <ClearSheet chatId={id} onDone={() => setSheet(null)} />}
      {sheet === 'leave' && (
        <LeaveSheet room={room} others={others.map((other) => other.name)} onClose={() => setSheet(null)} />
      )}
      {sheet === 'report' && (
        <ReportSheet
          what={name}
          constellationId={id}
          blockWho="anyone in it, from their contact info"
          onClose={() => setSheet(null)}
        />
      )}
    </Shell>
  );
}

type PeopleProps = Props & { onInvite: () => void; onManage: () => void };

/**
 * Lists everybody, the user included, then a row for managing and one for inviting. The user's own
 * row gets no handler, since the contact page is for somebody else. The `person` parameter is a
 * member id, not a user id, because RoomInfoScreen looks it up by `memberId`. Without admin rights
 * the invite row has no handler and only explains who can share the code.
 */
function People({ room: { id, name, isAdmin }, members, onInvite, onManage }: PeopleProps) {
  return (
    <GlassList>
      {members.map((member) => (
        <MemberRow
          key={member.memberId}
          member={member}
          onPress={
            member.isSelf
              ? undefined
              : () => router.push({ pathname: '/chat-info/[id]', params: { id, person: member.memberId } })
          }
        />
      ))}
      <GlassRow
        icon={<AppIcon icon={IconPerson} />}
        label={isAdmin ? 'Add, remove and rename' : 'People and plans'}
        sub={
          isAdmin
            ? 'Who runs it, who is in it, its name, calls and games.'
            : 'Schedule a call, games, and who runs this circle.'
        }
        chevron
        onPress={onManage}
      />
      {isAdmin ? (
        <GlassRow
          icon={<AppIcon icon={IconAdd} />}
          label="Invite with a code or link"
          sub="The code works for 10 minutes. Nobody joins without someone here saying yes."
          chevron
          last
          onPress={onInvite}
        />
      ) : (
        <GlassRow
          icon={<AppIcon icon={IconAdd} />}
          label="Invite"
          sub={`Only the people who run ${name} can share its invite code.`}
          last
        />
      )}
    </GlassList>
  );
}

/**
 * A component of its own because it calls the `usePersonPhoto` hook, which can't be called inside
 * the `map` of the list: the number of hook calls would change with the number of members.
 */
function MemberRow({ member, onPress }: { member: RoomMember; onPress?: () => void }) {
  const { name, tone, userId, isSelf, isAdmin } = member;
  // "You" wins over "Admin", so users who run the circle see "You" on their own row.
  const tag = isSelf ? 'You' : isAdmin ? 'Admin' : null;
  // Joins name and tag for screen readers, since the tag is a separate element. An admin named X
  // who can be opened is read as "X, Admin: contact info".
  const spoken = tag ? `${name}, ${tag}` : name;
  return (
    <GlassRow
      icon={<MemberHex tone={isSelf ? 'you' : tone} letter={name} uri={usePersonPhoto(userId)} />}
      label={name}
      right={tag && <RowTag>{tag}</RowTag>}
      chevron={onPress !== undefined}
      accessibilityLabel={onPress ? `${spoken}: contact info` : spoken}
      onPress={onPress}
    />
  );
}

type LeaveProps = { room: Room; others: readonly string[]; onClose: () => void };

/**
 * Asks before leaving. `others` holds names without the user's own, and goes to `leaveWords` with
 * the room to make the sheet's texts.
 */
function LeaveSheet({ room, others, onClose }: LeaveProps) {
  const { id, name } = room;
  const { refresh } = useRoomStores();
  const finish = useFinishFlow();
  const { error, attempt } = useAttempt();
  // Passed to `attempt` together with its failure and success texts. If `leaveRoom` rejects, the
  // lines after it don't run, so the user stays on this page with the sheet still open.
  async function leave() {
    await leaveRoom(id);
    finish('/signals', []); // also closes the screens beneath, the chat itself among them
    // Not awaited: the leaving is already done, and a slow or failed refresh must not be taken for
    // a failure to leave.
    void refresh();
  }
  return (
    <ConfirmSheet
      {...leaveWords(room, others)}
      error={error}
      onConfirm={() =>
        attempt(leave, 'circleInfo.leave', "That didn't work. Nothing changed. Try again.", `You left ${name}`)
      }
      onCancel={onClose}
    />
  );
}

const styles = StyleSheet.create({
  next: { marginTop: space.cardGap },
  kicker: { marginTop: xs.section, marginBottom: 10 },
});
