/*
 * Puts together the Circles tab: a title with a menu, the moments row, and one of three bodies,
 * for a failed load, a user with no circles, or the lists. Rooms and connections come from
 * useRooms and decide the body; the planned calls are read in Lists, which hands them to the
 * next-call banner and the calls list. Lists also owns the chosen segment, so both the segment and
 * the plans start afresh if a failure takes it off the screen.
 */
import { router, useNavigation } from 'expo-router';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { CallPlan } from '@/calls/callPlan';
import { bannerKicker, bannerTitle } from '@/calls/planWords';
import { Enter, MotionList } from '@/design/motion';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { BlurStage } from '@/design/theme/BlurStage';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTick } from '@/design/theme/useTick';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { MomentsRow } from '@/moments/MomentsRow';
import { Banner } from '@/presence/home/kit/Banner';
import { useRooms } from '@/rooms/RoomsContext';
import { useBadges } from '@/rooms/UnreadContext';
import { Button } from '@/ui/dev2/Button';
import { ScreenAmbient } from '@/ui/dev2/grounds';
import { IconButton } from '@/ui/dev2/IconButton';
import { IconBell, IconKey, IconMore, IconPlus, IconStar } from '@/ui/dev2/icons';
import { MoreMenu } from '@/ui/dev2/MoreMenu';
import { useTabBarLift } from '@/ui/dev2/tabBar/clearance';
import { KeptRoom } from '@/ui/parts/KeptRoom';
import { useOverdue } from '@/ui/useOverdue';
import { CallsList } from './CallsList';
import { ChatsList, GroupsList } from './ChatsList';
import { CirclesSegmented } from './CirclesSegmented';
import { OfflineLine } from './OfflineLine';
import { openPlan } from './openPlan';
import { nextPlan, placeOf } from './planRules';
import { useUpcomingPlans } from './useUpcomingPlans';

/** The phone's own answer comes at once, if it does. */
const LONGEST_LOOK_MS = 300;

type Segment = 'chats' | 'groups' | 'calls';

/** Every chat, with what was said there last. */
export function CirclesTab() {
  const p = useDev2();
  const { top } = useSafeAreaInsets();
  const lift = useTabBarLift();
  const { rooms, connections, loaded, failed } = useRooms();
  // An empty result counts only after a load that worked; without the first two checks the "No
  // circles yet." body would show during loading. A connection of any status, even a pending one,
  // is enough to keep the lists.
  const isAlone = loaded && !failed && rooms.length === 0 && connections.length === 0;
  // failed is asked before isAlone, so a failed load never reads as having no circles. MomentsRow
  // is hidden only for a user who is alone, and still stands above the failure text.
  return (
    <BlurStage ground={<ScreenAmbient variant="orbs" />} style={{ backgroundColor: p.page }}>
      <ElasticScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[
          styles.content,
          { paddingTop: top + space.g8, paddingBottom: 140 + lift }, // its title stands where Home's does
        ]}
      >
        <Enter index={0}>
          <Title />
        </Enter>
        {!isAlone && <MomentsRow />}
        <Enter index={1}>{failed ? <Failed /> : isAlone ? <NoCircles /> : <Lists />}</Enter>
      </ElasticScrollView>
    </BlurStage>
  );
}

function Title() {
  const p = useDev2();
  // The path doubles as the item's key, so two entries in this menu must not lead to the same
  // path.
  const entry = (title: string, icon: ReactNode, path: '/starred' | '/invitations' | '/join' | '/new/name') => ({
    key: path,
    title,
    icon,
    onPress: () => router.navigate(path),
  });
  return (
    <View style={styles.title}>
      <DText s="title.screen" accessibilityRole="header" style={styles.name}>
        Circles
      </DText>
      <MoreMenu
        kicker="Circles"
        items={[
          entry('Starred messages', <IconStar color={p.text} />, '/starred'),
          entry('Invitations', <IconBell color={p.text} />, '/invitations'),
          entry('Join a circle', <IconKey color={p.text} />, '/join'),
          entry('Start a circle', <IconPlus color={p.text} />, '/new/name'),
        ]}
        button={(open) => (
          <IconButton label="More" size={40} onPress={open}>
            <IconMore color={p.text} />
          </IconButton>
        )}
      />
    </View>
  );
}

function Lists() {
  const [segment, setSegment] = useState<Segment>('chats');
  const badges = useBadges();
  // The hook stands here and not in CallsList, so changing segments neither loses the plans nor
  // reads them again on each visit.
  const { plans, settled, problem, reload } = useUpcomingPlans();
  // The lists wait for settled so that the banner above them does not push them down a moment
  // later. The overdue limit ends that wait when the answer is slow, and NextCall then gets an
  // empty list until settled arrives.
  const isReady = useOverdue(LONGEST_LOOK_MS) || settled !== null;
  const navigation = useNavigation();
  // Pressing the tab's own button returns to the chats, even when the tab is already open.
  // addListener returns its unsubscribe function, which the effect passes on as its cleanup. The
  // cast is needed because the general navigation type does not know this tab event.
  useEffect(() => navigation.addListener('tabPress' as never, () => setSegment('chats')), [navigation]);
  // The banner is left out of the calls segment, where CallsList shows the plans itself. The key
  // gives each segment a new MotionList, so its rows mount afresh and nothing of the last
  // segment's state carries over.
  return (
    <View style={styles.lists}>
      <CirclesSegmented
        items={[
          { key: 'chats', label: 'Chats', count: badges.chats },
          { key: 'groups', label: 'Groups', count: badges.groups },
          { key: 'calls', label: 'Calls' },
        ]}
        value={segment}
        onChange={setSegment}
      />
      {segment !== 'calls' && isReady && (
        <>
          <OfflineLine />
          <NextCall plans={settled ?? []} />
        </>
      )}
      {isReady && (
        <MotionList key={segment}>
          {segment === 'chats' && <ChatsList />}
          {segment === 'groups' && <GroupsList />}
          {segment === 'calls' && <CallsList plans={plans} problem={problem} onChanged={reload} />}
        </MotionList>
      )}
    </View>
  );
}

function NextCall({ plans }: { plans: readonly CallPlan[] }) {
  const now = useTick();
  const { allRooms, connections } = useRooms();
  // The tick makes this run again as time passes, so the banner can move on to another plan
  // without a new read.
  const next = nextPlan(plans, now);
  // KeptRoom stays mounted when there is no next plan, and only its content comes and goes.
  return (
    <KeptRoom>
      {next && (
        <Banner
          kicker={bannerKicker(next.startsAt, new Date(now))}
          title={bannerTitle(next.kind, placeOf(next.roomId, allRooms, connections))}
          onAction={() => openPlan(next)}
        />
      )}
    </KeptRoom>
  );
}

/**
 * Both ways out of this state are offered here, because the lists that hold the same two buttons
 * are not rendered for a user who is alone.
 */
function NoCircles() {
  const p = useDev2();
  return (
    <View style={styles.lists}>
      <DText s="body.sm" color={p.muted}>
        No circles yet. Start one, or join with a code someone sent you.
      </DText>
      <Button label="Start a circle" onPress={() => router.navigate('/new/name')} />
      <Button variant="secondary" label="Join with an invite code" onPress={() => router.navigate('/join')} />
    </View>
  );
}

function Failed() {
  const p = useDev2();
  // loading keeps the button busy while a new try runs. Once failed clears, CirclesTab swaps this
  // body for the lists or the empty state by itself, so nothing has to be done with the result of
  // refresh.
  const { loading, refresh } = useRooms();
  return (
    <View style={styles.lists}>
      <DText s="body.sm" color={p.warning} aria-live="assertive">
        We couldn't load your circles.
      </DText>
      <Button variant="secondary" label="Try again" busy={loading} onPress={() => void refresh()} />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: space.gutter, gap: space.g16 },
  title: { flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  name: { flex: 1 },
  lists: { gap: space.g12 },
});
