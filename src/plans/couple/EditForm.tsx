/*
 * Holds a draft of a plan's kind, name, day and time, and hands it to the caller on Save. Day,
 * hour and minute are separate pieces of state, and the time to store, the kind of change and any
 * problem are derived from them at each render. Saving runs through useSending, which supplies the
 * busy flag and the error shown above the button. Cancel calls onClose; a finished save does not,
 * so closing after it is left to the owner of the form.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clock } from '@/clock';
import { RoomButton, RoomField, RoomNote, TextAction } from '@/couples/kit';
import type { CouplePlan, CouplePlanKind } from '@/couples/data/plans';
import type { DayKey } from '@/dayKey';
import { DateField } from '@/ui/classic/dates/DateField';
import { movedLine, planChange, whenProblem } from '../data/countdown';
import { dayKey, dayLabel, minutesOf } from '../data/days';
import { AddTimePill, FormStatus, KindPills, useProblem, useSending } from './formParts';
import { PLAN_KINDS } from './planKinds';
import { TimeSteppers } from './TimeSteppers';
import { planFailure } from './usePlans';

export type Edited = { kind: CouplePlanKind; name: string; day: DayKey | null; time: string | null };

type Props = {
  plan: CouplePlan;
  today: DayKey;
  partnerName: string;
  onClose: () => void;
  /** May fail; the form then says so. */
  onSave: (edited: Edited) => Promise<void>;
};

const EVENING = 20 * 60;

/** Changes a plan, or gives an idea its day. */
export function EditForm({ plan, today, partnerName, onClose, onSave }: Props) {
  // Null when the plan has no time. The steppers then stand at 20:00 while the time stays switched
  // off, so that switching it on has a sensible start; 1170 minutes would give hour 19 and minute
  // 30.
  const planned = minutesOf(plan.atTime);
  // The fields take their values from the plan at mount and do not follow later changes to it.
  // ItemRow mounts the form while it is open, so each opening starts from the plan as it then is.
  const [kind, setKind] = useState(plan.kind);
  const [name, setName] = useState(plan.title);
  const [day, setDay] = useState(plan.onDate);
  const [hasTime, setHasTime] = useState(planned !== null);
  const [hour, setHour] = useState(Math.floor((planned ?? EVENING) / 60));
  const [minute, setMinute] = useState((planned ?? EVENING) % 60);
  const { busy, error, send } = useSending();

  // Without a day there is no time, whatever the steppers hold. Hour and minute stay in state, so
  // they come back when the day or the time is switched on again.
  const time = day && hasTime ? clock(hour, minute) : null;
  const change = planChange(plan, { onDate: day, atTime: time });
  // An unchanged day and time are not checked, so a plan whose day has passed can still get a new
  // name or kind. The check takes the current moment as an argument, and Save asks isFine again at
  // the press before it sends.
  const { problem, isFine } = useProblem((now) =>
    day && change !== 'same' ? whenProblem(day, time, dayKey(now), now.getHours() * 60 + now.getMinutes()) : null,
  );
  const hint = PLAN_KINDS.find(({ key }) => key === kind)?.hint ?? '';
  const when = day ? `${dayLabel(day)}${time ? ` at ${time}` : ''}` : 'An idea, no day yet';

  const save = () =>
    send(
      'couples.plans.edit',
      () => onSave({ kind, name: name.trim(), day, time }),
      (failure) => planFailure(failure, "That change didn't save. Nothing moved. Try again."),
    );

  return (
    <View style={styles.form}>
      <KindPills kinds={PLAN_KINDS} value={kind} onChange={setKind} />
      <RoomField value={name} onChangeText={setName} placeholder={hint} label={`Name: ${hint}`} maxLength={120} />
      <DateField label="Day" placeholder="No day yet" value={day} min={today} onChange={setDay} />
      {day && <AddTimePill on={hasTime} onChange={setHasTime} />}
      {day && hasTime && <TimeSteppers hour={hour} minute={minute} onHour={setHour} onMinute={setMinute} />}
      <FormStatus problem={problem}>{day && change === 'moved' ? movedLine(name, day, time) : when}</FormStatus>
      {change === 'moved' && !problem && (
        <RoomNote>{`The chat tells ${partnerName}, and the countdown starts again.`}</RoomNote>
      )}
      {error}
      <RoomButton
        label={busy ? 'Saving…' : 'Save'}
        busy={busy}
        disabled={problem !== null || name.trim() === ''}
        onPress={() => isFine() && void save()}
      />
      <TextAction label="Cancel" onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: 14, paddingVertical: 14, paddingHorizontal: 14 } });
