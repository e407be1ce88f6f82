/*
 * Takes a new goal from a form to a saved one. `NewGoal` finds the circle through `ForRoom`, and
 * the form under it keeps the name and the typed figure as drafts of that circle. On each render
 * `typedTarget` turns the typed text into a target for the chosen kind, and `canSave` decides from
 * it whether the button works. A save clears the drafts and leaves only after `makeGoal` succeeds,
 * so a failure loses no words.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { createIds } from '@/backend/data/storeOnce';
import { space } from '@/design/tokens/dev2Scales';
import { screenReader } from '@/platform/keys/screenReader';
import { useDraft } from '@/rooms/drafts';
import { useBack } from '@/ui/back';
import { ChoiceCard } from '@/ui/dev2/settings/choices';
import { Field } from '@/ui/dev2/settings/Field';
import { Page } from '@/ui/dev2/settings/Page';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Kicker, Said } from '@/ui/dev2/settings/texts';
import { GOAL_KINDS, type GoalKind, makeGoal } from '../data/goals';
import { ForRoom } from '../ForRoom';
import { FormHead } from './FormHead';
import { GOAL_WORDS } from './goalKinds';
import { canSave, typedTarget } from './typedTarget';

export function NewGoal() {
  const { room } = useLocalSearchParams<{ room?: string }>();
  return (
    <ForRoom title="New goal" loading="Loading your circles" param={room}>
      {({ id }) => <RealNewGoal key={id} roomId={id} />}
    </ForRoom>
  );
}

export function RealNewGoal({ roomId }: { roomId: string }) {
  const leave = useBack().go;
  const [title, setTitle, clearTitle] = useDraft(`goal:new:${roomId}:title`);
  // One text serves both the amount and the number of days: 30 typed as days is still there after
  // switching to an amount. `target` is worked out anew from it for the kind now chosen.
  const [typed, setTyped, clearTyped] = useDraft(`goal:new:${roomId}:target`);
  // The kind isn't a draft, so a form that is opened again starts at 'sum' even when its name and
  // figure come back.
  const [kind, setKind] = useState<GoalKind>('sum');
  const [saving, setSaving] = useState(false);
  const [error, setError] = useFailure();
  // Passing `createIds` itself makes React call it once, on mount. All attempts of this form then
  // go through the same `withId`.
  const [withId] = useState(createIds);
  const target = typedTarget(kind, typed);

  async function save() {
    setSaving(true);
    setError(null);
    try {
      // The one figure is passed under both names, and `kind` goes along to tell what it counts.
      const goal = { title, kind, target, targetDays: target };
      // The goal as JSON stands for what is being saved: an unchanged retry gives the same text,
      // while a new title, kind or target gives another.
      await withId(JSON.stringify(goal), (id) => makeGoal(roomId, goal, id));
      clearTitle();
      clearTyped();
      leave();
      screenReader.announce('Goal saved');
    } catch (failure) {
      report(failure, 'goal.new');
      setError(humanError(failure, "Your goal didn't save. Your words are still here. Try again."));
      // Needed only here. After a success `saving` stays true, which keeps the button off until
      // the form is gone.
      setSaving(false);
    }
  }

  const head = (
    <FormHead
      title="New goal"
      action={saving ? 'Saving' : 'Save'}
      actionEnabled={!saving && canSave(title, kind, target)}
      onAction={save}
      onCancel={leave}
    />
  );
  return (
    <Page head={head}>
      <Stack gap={space.g18}>
        <Field
          label="What's your goal?"
          accessibilityLabel="Goal name"
          placeholder="Give it a name"
          maxLength={120}
          value={title}
          onChangeText={setTitle}
        />
        <KindChoice kind={kind} setKind={setKind} />
        {kind === 'sum' && (
          <Field
            label="Amount"
            leading="₦"
            placeholder="1,000,000"
            keyboardType="number-pad"
            value={typed}
            onChangeText={setTyped}
          />
        )}
        {kind === 'days' && (
          <Field
            label="How many days"
            placeholder="30"
            keyboardType="number-pad"
            value={typed}
            onChangeText={setTyped}
          />
        )}
        <Said error>{error}</Said>
      </Stack>
    </Page>
  );
}

type KindProps = { kind: GoalKind; setKind: (kind: GoalKind) => void };

/**
 * Holds no choice of its own: the card whose kind equals `kind` is on, so exactly one can be on at
 * a time. Switching also changes which figure field the form shows; kinds other than 'sum' and
 * 'days' have none.
 */
function KindChoice({ kind, setKind }: KindProps) {
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel="Type of goal" style={{ gap: space.g8 }}>
      <Kicker>Type of goal</Kicker>
      {GOAL_KINDS.map((each) => (
        <ChoiceCard
          key={each}
          title={GOAL_WORDS[each].choice}
          sub={GOAL_WORDS[each].about}
          on={each === kind}
          onPress={() => setKind(each)}
        />
      ))}
    </View>
  );
}
