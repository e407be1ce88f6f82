/*
 * Lets the user choose an audience in two steps: a mode from four radio rows, then the circle or
 * people that the mode needs. The choice lives with the parent; each tap hands a whole new
 * audience to `setAudience`, and the rows redraw from what comes back. The mode rows show even
 * while people load or after loading failed, and only the lower part changes. Both Done buttons
 * just call `onDone`, as there is nothing left to save.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { counted } from '@/counted';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { ActionChip } from '@/ui/classic/ActionChip';
import { Button } from '@/ui/classic/Button';
import { PersonHex } from '@/ui/classic/PersonHex';
import { Said } from '@/ui/classic/Said';
import { Kicker } from '@/ui/classic/titles';
import { circleChoices, EVERYONE, type MomentAudience, NOBODY, reachablePeople, toggled } from './audience';
import { ChoiceRow } from './ChoiceRow';
import type { AudienceData } from './loadAudience';

type Props = {
  audience: MomentAudience;
  setAudience: (audience: MomentAudience) => void;
  /** None while the people load for the first time. */
  loaded: AudienceData | null;
  /**
   * Goes before `loaded`: while true, the error and its retry take the place of the picks, even if
   * people are there.
   */
  loadError: boolean;
  retry: () => void;
  onDone: () => void;
};

/** Lets the user say who may see the moment. Covers the composer. */
export function WhoSeesIt({ audience, setAudience, loaded, loadError, retry, onDone }: Props) {
  const { c } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const { mode } = audience;
  // The first circle is what "My circle only" starts with, as that mode can't exist without a room
  // id. It is undefined while loading or without circles, and a tap on that row then changes
  // nothing.
  const [circle] = loaded ? circleChoices(loaded.rooms) : [];
  // Picking "Everyone except…" or "Only send to…" starts from an empty list, so names ticked under
  // one mode don't carry over to the other, where they would mean the opposite.
  return (
    <View style={[styles.whole, { paddingTop: top, backgroundColor: c['bg.page'] }]}>
      <View style={styles.head}>
        <Text variant="display.2" accessibilityRole="header" style={styles.title}>
          Who sees it
        </Text>
        <ActionChip label="Done" onPress={onDone} />
      </View>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.body, { paddingBottom: bottom + space[11] }]}
      >
        <View role="radiogroup" aria-label="Who sees it" style={styles.rows}>
          <ChoiceRow
            label="Everyone"
            sub="Everyone you share a circle or a chat with"
            on={mode === 'everyone'}
            onPress={() => setAudience(EVERYONE)}
          />
          <ChoiceRow
            label="Everyone except…"
            sub="Pick who to leave out"
            on={mode === 'except'}
            onPress={() => setAudience({ mode: 'except', people: [] })}
          />
          <ChoiceRow
            label="My circle only"
            sub="Pick one circle"
            on={mode === 'circle'}
            onPress={() => circle && setAudience({ mode: 'circle', roomId: circle.id })}
          />
          <ChoiceRow
            label="Only send to…"
            sub="Pick the people"
            on={mode === 'only'}
            onPress={() => setAudience({ mode: 'only', people: [] })}
          />
        </View>
        {loadError ? (
          <View style={styles.failed}>
            <Said error>We couldn't load your people. Try again.</Said>
            <ActionChip label="Try again" onPress={retry} />
          </View>
        ) : loaded ? (
          <Picks audience={audience} setAudience={setAudience} loaded={loaded} />
        ) : (
          <Said>Loading people…</Said>
        )}
        <Text variant="meta" color={c['gold.text']}>
          Moments last 24 hours
        </Text>
        <Button label="Done" onPress={onDone} />
      </ScrollView>
    </View>
  );
}

type PicksProps = Pick<Props, 'audience' | 'setAudience'> & { loaded: AudienceData };

/**
 * Shows the second step for the current mode. The early returns narrow the type: past circle and
 * everyone, only the two modes with a `people` list remain.
 */
function Picks({ audience, setAudience, loaded }: PicksProps) {
  if (audience.mode === 'circle') {
    // Uses the same list as the parent, so the circle preset there is among the rows here.
    const circles = circleChoices(loaded.rooms);
    if (circles.length === 0) return <Said>You're not in a circle yet. Start or join one, or choose Everyone.</Said>;
    return (
      <View role="radiogroup" aria-label="Which circle" style={styles.rows}>
        <Kicker>Which circle</Kicker>
        {circles.map(({ id, name }) => (
          <ChoiceRow
            key={id}
            label={name}
            on={audience.roomId === id}
            onPress={() => setAudience({ mode: 'circle', roomId: id })}
          />
        ))}
      </View>
    );
  }
  // Holds a person once even if several rooms share them, sorted by name, without the user,
  // blocked people and those met only in a couple's room.
  const people = reachablePeople(loaded.rooms, loaded.blocked);
  if (people.length === 0) return <Said>{NOBODY}</Said>;
  if (audience.mode === 'everyone') {
    // The count picks the wording: 1 gives "1 person sees it.", 3 gives "3 people see it."
    return <Said>{`${counted(people.length, 'person sees', 'people see')} it.`}</Said>;
  }
  // `mode` goes back unchanged with each toggle, so one list of checkboxes serves both leaving out
  // and sending to. Picked ids that can't be reached any more have no row but stay in the list:
  // with a and x picked and x gone, ticking b gives a, x, b.
  const { mode, people: picked } = audience;
  return (
    <View style={styles.rows}>
      <Kicker>{mode === 'except' ? 'Leave out' : 'Send to'}</Kicker>
      {people.map(({ userId, name }) => (
        <ChoiceRow
          key={userId}
          role="checkbox"
          label={name}
          lead={<PersonHex userId={userId} letter={name} size={26} tone={loaded.tones.get(userId) ?? 'ink'} />}
          on={picked.includes(userId)}
          onPress={() => setAudience({ mode, people: toggled(picked, userId) })}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  whole: StyleSheet.absoluteFill,
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[6],
    paddingHorizontal: space.gutter,
    paddingVertical: space[7],
  },
  title: { flex: 1, minWidth: 0 },
  body: { paddingHorizontal: space.gutter, gap: space[11] },
  rows: { gap: space[4] },
  failed: { alignItems: 'flex-start', gap: space[4] },
});
