/*
 * Takes a name, a kind and the sharing choices, creates the circle, invites the people it was
 * begun with and moves on to its invite code. The name is kept as a draft, the rest in the page's
 * state. One press runs `start` through these steps in order, and a failure to create stops it
 * before anything is cleared. Once the circle is there, the button leads back to its code instead
 * of making another.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useJourney } from '@/account/JourneyContext';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { uuid } from '@/platform/kept/random';
import { joinNames } from '@/joinNames';
import { useDraft } from '@/rooms/drafts';
import { addMember } from '@/rooms/members';
import { useRoomStores } from '@/rooms/RoomsContext';
import { GroupCard } from '@/ui/people/cards';
import { Field } from '@/ui/people/Field';
import { GArrow } from '@/ui/people/glyphs';
import { PButton } from '@/ui/people/PButton';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { Segmented } from '@/ui/people/Segmented';
import { Headline, Said, SectionTitle } from '@/ui/people/texts';
import { ToggleRow } from '@/ui/people/ToggleRow';
import { useBusy } from '@/ui/useBusy';
import { useInvitedFirst } from './useInvitedFirst';
import { type CircleKind, consentOf, createCircleIds, NAME_LENGTH, type SharedByAll } from './newCircle';

const KINDS = [
  { key: 'friends', label: 'Friends' },
  { key: 'family', label: 'Family' },
] as const;

/** Starts a circle. Coming back to it afterwards leads to the same one. */
export function NewCirclePage() {
  const { onAccent } = useDev2();
  const { advance } = useJourney();
  const { create } = useRoomStores();
  // Made once for as long as the page is mounted, because `idFor` has to remember what it gave
  // out. The same name, kind and consent get the same id, so trying again after a failure asks for
  // the same circle; a changed answer gets a new one.
  const [idFor] = useState(() => createCircleIds(uuid));
  const [draft, setDraft, clearDraft] = useDraft('circle:new');
  const [kind, setKind] = useState<CircleKind>('friends');
  const [shared, setShared] = useState<SharedByAll>({ place: true, feeling: true, battery: false, updates: true });
  const [createdId, setCreatedId] = useState<string | null>(null);
  const [error, setError] = useFailure();
  const name = draft.trim();
  const invited = useInvitedFirst();
  // The user ids that the invitations reached, joined by commas. Kept so that going back to the
  // code names the same people as the first time.
  const [reached, setReached] = useState('');

  // Leaves `with` out of the route if nobody was reached.
  const showCode = (id: string, ids: string) =>
    router.navigate({ pathname: '/new/invite', params: { id, ...(ids && { with: ids }) } });

  /** Answers whom the invitations have reached. The others can be asked from the circle. */
  async function invite(roomId: string): Promise<string> {
    // `allSettled` and not `all`: one invitation that fails must not reject here, or `start` would
    // say that the circle wasn't created although it was.
    const asked = await Promise.allSettled(invited.map(({ userId }) => addMember(roomId, userId)));
    // Answers keep the order of `invited`, so position joins each to its person. If Jo and Noor
    // are reached and Sam, between them, is not, the ids of Jo and Noor are left.
    return invited.flatMap(({ userId }, i) => (asked[i]?.status === 'fulfilled' ? [userId] : [])).join();
  }
  async function start(): Promise<void> {
    setError(null);
    const consent = consentOf(shared);
    try {
      // What follows needs this to have succeeded. After a failure the draft, the choices and the
      // journey stand as they were, and the user can press again.
      const { id } = await create(name, kind, consent, idFor(name, kind, consent));
      const ids = await invite(id);
      setReached(ids);
      setCreatedId(id);
      // The name is empty from here on. The button stays usable all the same, as it asks for a
      // name only while `createdId` is null.
      clearDraft();
      advance('circle-chosen');
      showCode(id, ids);
    } catch (failure) {
      report(failure, 'rooms.create');
      setError(humanError(failure, "Your circle wasn't created. Nothing changed. Try again."));
    }
  }

  // Pressing twice must not create twice: `busy` disables the button while `start` runs, and after
  // a success `createdId` has changed what it does.
  const { busy, press } = useBusy(start);
  const foot = (
    <PButton
      label={createdId === null ? 'Create circle' : 'Back to the invite code'}
      trailing={!busy && <GArrow size={16} strokeWidth={2} color={onAccent} />}
      busy={busy}
      disabled={busy || (createdId === null && name === '')}
      onPress={createdId === null ? press : () => showCode(createdId, reached)}
    />
  );
  return (
    <PeoplePage fade foot={foot}>
      <Headline
        lead="Name your"
        tail="circle."
        sub={invited.length > 0 ? `${joinNames(invited.map((person) => person.name))} will get an invite.` : undefined}
      />
      <View style={styles.what}>
        <Field
          big
          value={draft}
          onChangeText={setDraft}
          placeholder="Circle name"
          accessibilityLabel="Circle name"
          maxLength={NAME_LENGTH}
        />
        <Segmented items={KINDS} value={kind} onChange={setKind} />
      </View>
      <SharedChoices shared={shared} onChange={setShared} />
      <View style={styles.last}>
        <PButton kind="link" label="Join with an invite code" onPress={() => router.navigate('/join')} />
        <Said error centre>
          {error}
        </Said>
      </View>
    </PeoplePage>
  );
}

type ChoicesProps = { shared: SharedByAll; onChange: (shared: SharedByAll) => void };

function SharedChoices({ shared, onChange }: ChoicesProps) {
  // Gives a toggle its value and its handler. A change copies the other choices and replaces the
  // one named, and the page above holds the result.
  const row = (choice: keyof SharedByAll) => ({
    value: shared[choice],
    onChange: (on: boolean) => onChange({ ...shared, [choice]: on }),
  });
  return (
    <View>
      <SectionTitle title="What everyone shares" />
      <Said style={styles.note}>Each person can still turn things off for themselves.</Said>
      <GroupCard style={styles.choices}>
        <ToggleRow label="Place" sub="Neighbourhood and distance" {...row('place')} />
        <ToggleRow label="Feeling and activity" {...row('feeling')} />
        <ToggleRow label="Battery" {...row('battery')} />
        <ToggleRow label="Morning and evening updates" {...row('updates')} />
      </GroupCard>
    </View>
  );
}

const styles = StyleSheet.create({
  what: { marginTop: pgap.field, gap: pgap.cards },
  note: { marginTop: pgap.note },
  choices: { marginTop: pgap.section },
  last: { marginTop: pgap.cards, gap: pgap.under },
});
