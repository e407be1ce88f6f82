/*
 * Draws the screen on which a couple begins. `usePartnerChoice` supplies the room, the partner and
 * the candidates, and `PartnerScreen` picks from them a skeleton, the ways into a finished pair's
 * room, or the inviting view. That view offers an invite code beside a list of known people, and
 * both need a room, which `useInviting` creates on demand. Its writes go through one runner, which
 * also names the job under way so that the right button or row shows it.
 */
import { router } from 'expo-router';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { inviteLink } from '@/circles/codes/inviteLink';
import { useInviteCode } from '@/circles/codes/useInviteCode';
import { JoinRequestCards } from '@/circles/joining/JoinRequestCards';
import { useOneAtATime } from '@/circles/useOneAtATime';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { uuid } from '@/platform/kept/random';
import { sharing } from '@/platform/files/sharing';
import { addMember } from '@/rooms/members';
import { useRooms } from '@/rooms/RoomsContext';
import { QrTile } from '@/ui/classic/QrTile';
import { BigButton } from '@/ui/dev2/settings/BigButton';
import { Page } from '@/ui/dev2/settings/Page';
import { Row } from '@/ui/dev2/settings/Row';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Group, HeroBox } from '@/ui/dev2/settings/surfaces';
import { Kicker, Note, Said, Title } from '@/ui/dev2/settings/texts';
import { FLOWS } from '@/ui/flows/flows';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { Shield } from '@/ui/parts/Shield';
import { Face } from '@/ui/people/Face';
import { useNews } from '@/ui/useNews';
import { RoomSkeleton } from '../kit/feedback';
import { togetherLine } from '../room/pairName';
import type { PartnerCandidate } from './partnerCandidates';
import { usePartnerChoice } from './usePartnerChoice';

/**
 * Passed to `create` for a new couple's room. TOGETHER tells the user the same thing in words, so
 * change the two together.
 */
const SHARED = { place: true, glow: true, activity: true, battery: true };
const TOGETHER = "You'll both share place, feeling, activity and battery to start. Either of you can turn them off.";
/**
 * Shown before any request goes out, which is why it can promise that nothing changed.
 */
const NOT_LOADED = "We're still loading your circles. Nothing changed. Try again in a moment.";
const IN_A_COUPLE = "You're already in a couples room. Open it, or leave it before you start a new one.";

/** Begins a couple: with a code, or with somebody whom the user already knows. */
export function PartnerScreen() {
  const { room, partner, loading, candidates } = usePartnerChoice();
  const scroll = useRef<ScrollView>(null);
  useNews(loading || !room ? undefined : togetherLine(partner));
  // `loading` stays false for a room that was made on this screen. Otherwise the skeleton would
  // replace `Inviting` right after the first invitation, and its list of invited people and its
  // room id would be lost with it.
  if (loading) {
    return (
      <Page>
        <RoomSkeleton label="Loading your couples room" />
      </Page>
    );
  }
  // With a partner called Noor the title reads "You and Noor"; without one, "Invite your partner".
  const [lead, strong] = partner ? ['You and', partner.name] : ['Invite', 'your partner'];
  return (
    <Page scrollRef={scroll}>
      <Stack gap={20}>
        <Title kicker="Couples" lead={lead} strong={strong} body={TOGETHER} />
        {room && partner ? (
          <Together roomId={room.id} name={partner.name} />
        ) : (
          <Inviting roomId={room?.id ?? null} candidates={candidates} scroll={scroll} />
        )}
      </Stack>
    </Page>
  );
}

/**
 * The first two buttons leave through `finish` with the partner flow, while watching together is a
 * plain navigation that doesn't call it.
 */
function Together({ roomId, name }: { roomId: string; name: string }) {
  const finish = useFinishFlow();
  return (
    <Stack>
      <BigButton label="Open your couples room" onPress={() => finish('/couples', FLOWS.partner)} />
      <BigButton
        kind="secondary"
        label={`Message ${name}`}
        onPress={() => finish(`/thread/${roomId}`, FLOWS.partner)}
      />
      <BigButton
        kind="secondary"
        label="Watch something together"
        onPress={() => router.navigate(`/watch/${roomId}`)}
      />
    </Stack>
  );
}

type InvitingProps = {
  /**
   * Null as long as the couple has no room. Both asking a person and getting a code then create it
   * first.
   */
  roomId: string | null;
  candidates: readonly PartnerCandidate[];
  scroll: RefObject<ScrollView | null>;
};

/**
 * Sent along to the scan and join screens. Route params travel as text, hence a string and not a
 * boolean.
 */
const forCouple = { couple: '1' };

function Inviting({ roomId, candidates, scroll }: InvitingProps) {
  const { body } = useDev2();
  const finish = useFinishFlow();
  const { running, error, makeRoom, ask, invited } = useInviting(roomId);
  // The newest invitation, since `ask` appends. It drives the scrolling, the message below the
  // list and the key of the `Shield`.
  const last = invited.at(-1);
  // Without a room there is no id to get a code for, so the button in `InviteCode` makes the room
  // instead. Once `roomId` is set, the same button calls `reload`.
  const invite = useInviteCode(roomId, true);
  // Part of the `Shield` key: "undefined false" at first, then for example "7 false" and "7 true"
  // when person 7 is asked and the code arrives. Each change of key mounts a new `Shield`.
  const hasCode = invite.code !== null;
  // The first invitation makes the room, whose code then pushes away whom the user has just pressed.
  useEffect(() => {
    // A code that arrives before anybody was invited leaves the page where it is. After an
    // invitation, `hasCode` among the dependencies scrolls a second time if the code comes later.
    if (last) scroll.current?.scrollToEnd();
  }, [last, hasCode, scroll]);
  return (
    <>
      <InviteCode invite={invite} busy={running === 'make'} onMake={roomId ? () => void invite.reload() : makeRoom} />
      {roomId && <JoinRequestCards roomId={roomId} onJoined={() => finish('/couples', FLOWS.partner)} />}
      <Stack>
        <BigButton
          kind="secondary"
          label="Scan their code"
          onPress={() => router.navigate({ pathname: '/scan', params: forCouple })}
        />
        <BigButton
          kind="secondary"
          label="Enter their code"
          onPress={() => router.navigate({ pathname: '/join', params: forCouple })}
        />
        <Note centre>You can add one person.</Note>
      </Stack>
      <Stack gap={10}>
        <Kicker>Or invite someone you already know</Kicker>
        {candidates.length === 0 && <Said>No one to invite yet.</Said>}
        <View>
          <Group>
            {candidates.map((person) => (
              <Row
                key={person.userId}
                face={<Face size={36} name={person.name} tone={person.tone} userId={person.userId} />}
                title={person.name}
                accessibilityLabel={`Invite ${person.name} to your couples room`}
                right={
                  <DText s="meta" color={body}>
                    {running === person.userId
                      ? 'One moment…'
                      : invited.some(({ userId }) => userId === person.userId)
                        ? 'Invited'
                        : 'Invite'}
                  </DText>
                }
                chevron
                onPress={() => ask(person)}
              />
            ))}
          </Group>
          <Shield key={`${last?.userId} ${hasCode}` /* each time somebody else has come under the finger */} />
        </View>
      </Stack>
      {last && <Said>{`Invite sent to ${last.name}. The first to accept is your partner.`}</Said>}
      <Said error>{error}</Said>
    </>
  );
}

/** Makes the couple's room when it is needed, and invites people to it, one thing at a time. */
function useInviting(roomId: string | null) {
  const { loaded, failed, create, refresh } = useRooms();
  // The name is "make" for the room alone, or the user id of the person being asked. The view
  // compares against both.
  const { running, run } = useOneAtATime<string>();
  const [error, setError] = useFailure();
  // Lives only as long as this view, so the rows say "Invited" just for people asked since it was
  // opened.
  const [invited, setInvited] = useState<PartnerCandidate[]>([]);
  const [newId] = useState(uuid); // a second try, after a lost answer, makes no second room

  // Runs one job under the given name and turns its failure into a message, so the work passed in
  // may simply throw.
  const act = (name: string, work: () => Promise<void>) =>
    void run(name, async () => {
      const areRoomsKnown = loaded && !failed; // or there may be one already
      // Also clears the message of the previous attempt before a new one starts.
      setError(areRoomsKnown ? null : NOT_LOADED);
      if (!areRoomsKnown) return;
      try {
        await work();
      } catch (failure) {
        report(failure, 'partner.act');
        // Copes with whatever was thrown. An object gives its `message`; a string, or null, has
        // none and is turned into text itself.
        const isTaken = String(Object(failure).message ?? failure).includes('already_in_a_couple');
        setError(isTaken ? IN_A_COUPLE : humanError(failure, "That didn't work. Nothing changed. Try again."));
        // The refusal means that a room exists which the list didn't show, so the rooms are read
        // again.
        if (isTaken) await refresh();
      }
    });
  // Called only inside a job. An existing room wins; otherwise each attempt sends the same
  // `newId`.
  const room = async () => roomId ?? (await create('Us', 'couple', SHARED, newId)).id;

  return {
    running,
    error,
    invited,
    // "make" is the name that `Inviting` checks to show the code button as busy.
    makeRoom: () => act('make', async () => void (await room())),
    ask: (person: PartnerCandidate) =>
      act(person.userId, async () => {
        // The room has to come first, because the invitation needs its id. If this call fails
        // after the room was made, the next tap reuses that room.
        await addMember(await room(), person.userId);
        await refresh();
        // Comes last, so a row never says "Invited" when the request failed.
        setInvited((before) => [...before, person]);
      }),
  };
}

type CodeProps = { invite: ReturnType<typeof useInviteCode>; busy: boolean; onMake: () => void };

/**
 * Shows either the code with its QR tile and share button, or the button that fetches one, with
 * the reason above it if the last try failed.
 */
function InviteCode({ invite: { code, loading, error }, busy, onMake }: CodeProps) {
  const { muted } = useDev2();
  // A rejected share is dropped without a message; the code stays on the screen and can be shared
  // again.
  const share = () => sharing.text(`Join my couples room on Velmora. The invite code is ${code}.`).catch(() => {});
  // Joins two waits, making the room and then loading its code, so that the button looks busy
  // through both.
  const isComing = busy || loading;
  return (
    <Stack>
      <HeroBox>
        <View style={styles.code}>
          <Kicker accent>Your invite code</Kicker>
          {code ? (
            <>
              <QrTile value={inviteLink(code)} label={`QR code for your invite code, ${code}`} />
              <DText s="display.md" tabular selectable style={styles.letters}>
                {code}
              </DText>
              <DText s="meta" color={muted}>
                Works for 10 minutes, for one person
              </DText>
            </>
          ) : (
            <>
              <Said error>{error}</Said>
              <BigButton label={isComing ? 'One moment…' : 'Get an invite code'} busy={isComing} onPress={onMake} />
            </>
          )}
        </View>
      </HeroBox>
      {code && <BigButton label="Share the code" onPress={() => void share()} />}
    </Stack>
  );
}

const styles = StyleSheet.create({
  code: { alignItems: 'center', gap: 14 },
  letters: { letterSpacing: 4 },
});
