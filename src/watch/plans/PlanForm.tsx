/*
 * Lets the user put together one watch evening and sends it through `schedule`. The choice, or the
 * picked day and clock, becomes a start time that feeds the late check, the label and the summary.
 * On sending, that time is worked out again from a fresh clock. The result goes up through
 * `onTold` instead of staying here, because the parent can replace this form with the plan's card
 * once `onSent` has read the plans again.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { report } from '@/backend/client/report';
import { createIds } from '@/backend/data/storeOnce';
import { schedule } from '@/calls/callPlans';
import { isTooSoon, startOf, type TimeWish } from '@/calls/plans/planTimes';
import { kindLabel, planSummary, whenLabel } from '@/calls/planWords';
import { RoomButton } from '@/couples/kit/buttons';
import { RoomList } from '@/couples/kit/cards';
import { RoomSegments, RoomToggle } from '@/couples/kit/choices';
import { RoomError, RoomNote } from '@/couples/kit/feedback';
import { RoomRow } from '@/couples/kit/rows';
import { dateAt, keyOfDate } from '@/dayKey';
import { useTick } from '@/design/theme/useTick';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { DateField } from '@/ui/classic/dates/DateField';
import { Outcome, type Told } from './Outcome';

type Choice = TimeWish['choice'];

/**
 * The form draws one RoomSegments for each inner array. Both rows get the same `choice`, so a key
 * picked in one row has no match in the other.
 */
const TIMES: readonly (readonly { key: Choice; label: string }[])[] = [
  [
    { key: 'tonight', label: 'Tonight 20:00' },
    { key: 'tomorrow', label: 'Tomorrow 19:00' },
  ],
  [
    { key: 'sunday', label: 'Sunday 17:00' },
    { key: 'pick', label: 'Choose a time' },
  ],
];

const TELLS = {
  title: 'Tell us both when it starts',
  detail: 'Both your phones get a notification at the start time.',
};
const REPEATS = { title: 'Repeat every week', detail: 'Same day and time every week.' };

type Props = {
  roomId: string;
  partner: string;
  told: Told;
  onTold: (told: Told) => void;
  /** Reads the plans again. */
  onSent: () => Promise<void>;
};

/** Proposes an evening to the partner. */
export function PlanForm({ roomId, partner, told, onTold, onSent }: Props) {
  const now = new Date(useTick());
  const today = keyOfDate(now);
  const [choice, setChoice] = useState<Choice>('tonight');
  // The day is taken from the first render only. What is picked here outlives a switch to another
  // choice and back, as nothing but the DateField changes it.
  const [picked, setPicked] = useState({ day: today, hour: 20, minute: 0 });
  const [ringEveryone, setRingEveryone] = useState(true);
  const [weekly, setWeekly] = useState(false);
  const [isSending, setSending] = useState(false);
  // One id keeper for as long as the form is mounted: a new one on each render would forget the id
  // of a failed try.
  const [withId] = useState(createIds);

  // For 'pick', `dateAt` gives the time, at first 20:00 on the current day. For the other choices
  // `own` is false, and `startOf` works the time out from `at`, with `day: 0` in place of the
  // picked day.
  const startsAt = (at: Date) => {
    const own = choice === 'pick' && dateAt(picked.day, picked.hour, picked.minute);
    return own || startOf({ ...picked, choice, day: 0 }, at);
  };
  const start = startsAt(now);
  const isLate = isTooSoon(start, now);
  const when = whenLabel(start, now);

  async function send() {
    // The `now` of the render is as old as the last tick, so a start that was still ahead on the
    // screen may be too soon when the button is pressed.
    const fresh = new Date();
    if (isTooSoon(startsAt(fresh), fresh)) return;
    setSending(true);
    onTold(null);
    try {
      const plan = { roomId, startsAt: startsAt(fresh), ringEveryone, weekly };
      // The plan's JSON is the key to its id. An unchanged plan that is sent again carries the
      // same id, so one that was saved while its answer got lost is not planned twice.
      await withId(JSON.stringify(plan), (id) => schedule({ ...plan, id, kind: 'watch', invitees: [] }));
      onTold({ text: `Sent. ${partner} can accept it or suggest another time.`, isError: false });
      await onSent();
    } catch (error) {
      report(error, 'watch.schedule');
      onTold({ text: "Your plan didn't save. Nothing was sent. Try again.", isError: true });
    }
    // Reached after a success and after a failure, since the catch above does not throw again.
    setSending(false);
  }

  return (
    <View style={styles.form}>
      {TIMES.map((items) => (
        <RoomSegments key={items[0]?.key} items={items} value={choice} onChange={setChoice} />
      ))}
      {choice === 'pick' && (
        <DateField
          label="Day and time"
          value={picked.day}
          min={today}
          onChange={(day) => setPicked({ ...picked, day })}
          time={{ ...picked, minuteStep: 15, onChange: (hour, minute) => setPicked({ ...picked, hour, minute }) }}
        />
      )}
      {isLate ? <RoomError>That time has passed. Choose a later one.</RoomError> : <RoomNote>{when}</RoomNote>}
      <RoomList>
        <RoomRow {...TELLS} right={<Toggle {...TELLS} value={ringEveryone} onChange={setRingEveryone} />} />
        <RoomRow {...REPEATS} last right={<Toggle {...REPEATS} value={weekly} onChange={setWeekly} />} />
      </RoomList>
      <DText s="row.strong" aria-live="polite">
        {planSummary(kindLabel('watch'), partner, when, weekly)}
      </DText>
      <RoomNote faint>{`${partner} accepts it first, or suggests another time.`}</RoomNote>
      <Outcome told={told} />
      <RoomButton
        label={isSending ? 'Saving…' : `Send to ${partner}`}
        busy={isSending}
        disabled={isLate}
        onPress={() => void send()}
      />
    </View>
  );
}

type ToggleProps = { title: string; detail: string; value: boolean; onChange: (on: boolean) => void };

/**
 * The label joins both texts, so the switch makes sense to a screen reader without the row around
 * it.
 */
const Toggle = ({ title, detail, ...toggle }: ToggleProps) => <RoomToggle {...toggle} label={`${title}. ${detail}`} />;

const styles = StyleSheet.create({ form: { gap: space.g12 } });
