/*
 * Turns the actions listed in a person's `view` into controls, in one of three forms: full
 * buttons, pills for a list row, or round icons where the person can be messaged. Which actions
 * there are is decided in the view, and this code only picks their look. A press goes back with
 * the action's key to `run` from `usePersonActions`, whose `error` is shown under the buttons or
 * pills.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CallSettings } from '@/calls/CallSettings';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { Shield } from '@/ui/parts/Shield';
import { Pair } from '@/ui/people/cards';
import { GCallSmall, GMessage } from '@/ui/people/glyphs';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { PPill } from '@/ui/people/PPill';
import { RoundAction } from '@/ui/people/RoundButton';
import { Said } from '@/ui/people/texts';
import { useOneAtATime } from '../useOneAtATime';
import type { PersonActionItem, PersonActionKey } from '../personView';
import { type Person, usePersonActions } from './usePersonActions';

type Props = Person & {
  /** Small, for the row of a list. */
  round?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** What the user can do with a person next. */
export function PersonActions({ round = false, style, ...person }: Props) {
  const { muted } = useDev2();
  const { run, error } = usePersonActions(person);
  const { view, name } = person;
  const { note, actions } = view;
  // Without actions nothing is drawn, not even the note. This return and the next must stay below
  // the hooks, which React needs to be called in the same order at every render.
  if (actions.length === 0) return null;
  // Being able to message decides the form: in a list row such a person gets icons in place of
  // pills, and only for message and voice. A video action is left out there.
  if (round && actions.some(({ key }) => key === 'message')) {
    return <TalkIcons actions={actions} name={name} onRun={run} style={style} />;
  }
  // The capital letter is needed for JSX to take the variable as a component. Both choices are
  // defined at module level, so the type stays the same between renders and `Buttons` keeps its
  // state.
  const Actions = round ? Pills : Buttons;
  return (
    <View style={[styles.column, style]}>
      {note !== null && (
        <DText s="meta" color={muted} aria-live="polite">
          {note}
        </DText>
      )}
      <Actions actions={actions} name={name} onRun={run} />
      <Said error>{error}</Said>
      <CallSettings roomId={view.callRoom} />
      <Shield key={view.standing /* what takes a request back comes where the button for it was */} />
    </View>
  );
}

type ActionsProps = {
  actions: readonly PersonActionItem[];
  name: string;
  /** Tells of its own failures. */
  onRun: (key: PersonActionKey) => Promise<void>;
};

/**
 * Draws the message icon without looking for its action, so it must be used only when `actions`
 * holds one, as `PersonActions` checks.
 */
function TalkIcons({ actions, name, onRun, style }: ActionsProps & { style: StyleProp<ViewStyle> }) {
  const { running, run } = useOneAtATime<PersonActionKey>();
  // Gives a handler for a key, and doesn't run anything until that handler is called.
  const press = (key: PersonActionKey) => () => void run(key, () => onRun(key));
  return (
    <View style={[styles.row, style]}>
      <RoundAction
        label={`Message ${name}`}
        icon={(color) => <GMessage size={15} color={color} />}
        onPress={press('message')}
      />
      {actions.some(({ key }) => key === 'voice') && (
        <RoundAction
          label={`Call ${name}`}
          icon={(color) => <GCallSmall color={color} />}
          disabled={running !== null}
          onPress={press('voice')}
        />
      )}
    </View>
  );
}

/**
 * `satisfies` makes the compiler ask for a kind for every action key, yet keeps the literal values
 * for `PPill`. A new key must be added here too.
 */
const PILL_KIND = {
  request: 'wash',
  withdraw: 'outline',
  accept: 'accent',
  decline: 'sunken',
  message: 'accent',
  voice: 'sunken',
  video: 'sunken',
} as const satisfies Record<PersonActionKey, string>;

/**
 * Shorter words for two pills; the others fall back to the action's own label. The accessibility
 * label keeps the full one and adds the name, since a list holds the same pill for several people.
 */
const PILL_LABEL: Partial<Record<PersonActionKey, string>> = { request: 'Ask to chat', withdraw: 'Withdraw' };

function Pills({ actions, name, onRun }: ActionsProps) {
  return (
    <View style={styles.row}>
      {actions.map(({ key, label }) => (
        <PPill
          key={key}
          kind={PILL_KIND[key]}
          label={PILL_LABEL[key] ?? label}
          accessibilityLabel={`${label}, ${name}`}
          onPress={() => onRun(key)}
        />
      ))}
    </View>
  );
}

/**
 * While an action runs, its own button is busy and the others are disabled. Withdrawing looks like
 * danger whatever kind the view gives it, because its key is checked first.
 */
function Buttons({ actions, onRun }: ActionsProps) {
  const { running, run } = useOneAtATime<PersonActionKey>();
  // Up to two actions share one row. With more, the first gets a row to itself: three become one
  // and two.
  const rows = actions.length > 2 ? [actions.slice(0, 1), actions.slice(1)] : [actions];
  return rows.map((row, i) => (
    <Pair key={i}>
      {row.map(({ key, label, kind }) => (
        <PButton
          key={key}
          kind={key === 'withdraw' ? 'danger' : kind === 'primary' ? 'primary' : 'raised'}
          label={label}
          busy={running === key}
          disabled={running !== null && running !== key}
          onPress={() => void run(key, () => onRun(key))}
        />
      ))}
    </Pair>
  ));
}

const styles = StyleSheet.create({
  column: { gap: pgap.under },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: pgap.chips },
});
