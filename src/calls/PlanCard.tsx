/*
 * Shows one planned call as a card: day, title, time, status and the buttons that fit. The plan as
 * read is first turned into the plan as it stands now, and the status and the actions are worked
 * out from that one. Answers go through usePlanActions, while opening and suggesting another time
 * are handled on the card.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { useTick } from '@/design/theme/useTick';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Said } from '@/ui/classic/Said';
import type { CallPlan } from './callPlan';
import { PlanButton } from './plans/PlanButton';
import { asShown, planButtonRows, planCardView } from './plans/planRules';
import { suggestAnother, usePlanActions } from './plans/usePlanActions';
import { kindLabel, whenLabel } from './planWords';

type Props = {
  plan: CallPlan;
  me: string | null;
  /** Who planned it, as "you" or a name. */
  by: string;
  nameOf: (userId: string) => string;
  isAdmin: boolean;
  /**
   * Without it the 'open' action is filtered out before the rows are built, so no button is left
   * that leads nowhere.
   */
  onOpen?: () => void;
  onChanged?: () => void;
  /** Whom it is with. */
  where?: string;
};

/** A planned call, with what one can do about it. */
export function PlanCard({ plan: read, me, by, nameOf, isAdmin, onOpen, onChanged, where }: Props) {
  const { c } = useTheme();
  const now = useTick(read.startsAt.getTime());
  // An accepted plan is shown as asShown gives it for this moment, which for a weekly one can be a
  // later start than the stored one. Everything below has to use `plan`, or the card would mix two
  // dates.
  const plan = read.status === 'accepted' ? asShown(read, now) : read;
  const { act, error } = usePlanActions(plan, 'planCard', onChanged);
  const { status, actions } = planCardView(plan, me, { now, isAdmin, nameOf });
  const [what, when] = [kindLabel(plan.kind), whenLabel(plan.startsAt, new Date(now))];
  // Relies on ' at ' standing between day and time: "Friday at 18:00" gives "Friday" for the small
  // line and "18:00" for the large one. A label without it leaves clock undefined, and the large
  // time empty.
  const [day, clock] = when.split(' at ');
  const title = where ? `${what} with ${where}` : what;
  const planned = `${by.toLowerCase() === 'you' ? 'You' : by} planned this`;
  const often = plan.weekly ? ', every week' : '';
  // Names the plan in the middle of a sentence for the buttons, hence the lower case: "Video call"
  // and "Friday at 18:00" for a weekly plan give "the video call Friday at 18:00, every week".
  const subject = `the ${what.toLowerCase()} ${when}${often}`;
  return (
    <View style={[styles.card, { backgroundColor: c['gold.wash'], borderColor: c['gold.wash.rule'] }]}>
      <View
        accessible
        role="group"
        accessibilityLabel={[title, when + often, planned, status].filter(Boolean).join('. ')}
        style={styles.words}
      >
        <View style={styles.head}>
          <View style={styles.title}>
            <Text variant="kicker" color={c['gold.text']} style={styles.day}>
              {day}
            </Text>
            <Text variant="title.bar">{title}</Text>
            <Text variant="meta" color={c['text.faint']}>
              {planned}
              {plan.weekly && '\u00A0· every week'}
            </Text>
          </View>
          <Text variant="display.1" tabular>
            {clock}
          </Text>
        </View>
        {status !== null && (
          <Text variant="body.sm" color={c['gold.text']} aria-live="polite">
            {status}
          </Text>
        )}
      </View>
      <Said error>{error}</Said>
      {planButtonRows(actions.filter((action) => action !== 'open' || onOpen)).map((row) => (
        <View key={row.join()} style={styles.row}>
          {row.map((action) => (
            <PlanButton
              key={action}
              action={action}
              kind={plan.kind}
              subject={subject}
              onOpen={() => (action === 'open' ? onOpen?.() : suggestAnother(plan))}
              onDo={act}
            />
          ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: space[6], padding: space[9], borderWidth: control.hairline, borderRadius: radius.xl },
  words: { gap: space[4] },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: space[6] },
  title: { flex: 1, minWidth: 0, gap: space[2] },
  day: { fontSize: 10, letterSpacing: 1.4 },
  row: { flexDirection: 'row', gap: space[4] },
});
