import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { clock } from '@/clock';
import { RoomButton, RoomCard, RoomField, RoomNote, RoomSegments, TextAction } from '@/couples/kit';
import type { CouplePlanKind } from '@/couples/data/plans';
import { type DayKey, dateAt } from '@/dayKey';
import { dayKey, dayLabel } from '../data/days';
import { AddTimePill, FormStatus, KindPills, useProblem, useSending } from './formParts';
import { PLAN_KINDS } from './planKinds';
import { TimeSteppers } from './TimeSteppers';

type Medium = 'audio' | 'video';
export type Added =
  | { kind: 'call'; medium: Medium; startsAt: Date }
  | { kind: CouplePlanKind; name: string; time: string | null };

const KINDS = [{ key: 'call' as const, label: 'Call' }, ...PLAN_KINDS];
const MEDIA = [
  { key: 'audio', label: 'Audio' },
  { key: 'video', label: 'Video' },
] as const;
const SOONEST_MS = 60_000;

type Props = {
  day: DayKey;
  partnerName: string;
  /** May fail; the form then says so. */
  onAdd: (added: Added) => Promise<void>;
  onClose: () => void;
};

/** Plans something on a day, or asks the partner for a call. */
export function AddForm({ day, partnerName, onAdd, onClose }: Props) {
  const [kind, setKind] = useState<CouplePlanKind | 'call'>('date');
  const [name, setName] = useState('');
  const [medium, setMedium] = useState<Medium>('video');
  const [hasTime, setHasTime] = useState(false);
  const [hour, setHour] = useState(20);
  const [minute, setMinute] = useState(0);
  const { busy, error, send } = useSending();

  const isCall = kind === 'call';
  const isTimed = isCall || hasTime;
  const time = clock(hour, minute);
  const startsAt = dateAt(day, hour, minute) ?? new Date(0);
  const { problem, isFine } = useProblem((now) => {
    if (!(day >= dayKey(now))) return 'day-passed';
    return isTimed && startsAt.getTime() < now.getTime() + SOONEST_MS ? 'time-passed' : null;
  });
  const hint = PLAN_KINDS.find(({ key }) => key === kind)?.hint ?? '';
  const label = dayLabel(day);

  const add = () =>
    isCall
      ? send(
          'couples.plans.call',
          () => onAdd({ kind, medium, startsAt }),
          () => "Your call plan didn't save. Nothing was sent. Try again.",
        )
      : send(
          'couples.plans.add',
          () => onAdd({ kind, name: name.trim(), time: hasTime ? time : null }),
          (failure) => humanError(failure, "That plan didn't save. Try again."),
        );

  return (
    <RoomCard style={styles.form}>
      <KindPills kinds={KINDS} value={kind} onChange={setKind} />
      {isCall ? (
        <RoomSegments items={MEDIA} value={medium} onChange={setMedium} />
      ) : (
        <>
          <RoomField value={name} onChangeText={setName} placeholder={hint} label={`Add: ${hint}`} maxLength={120} />
          <AddTimePill on={hasTime} onChange={setHasTime} />
        </>
      )}
      {isTimed && <TimeSteppers hour={hour} minute={minute} onHour={setHour} onMinute={setMinute} />}
      <FormStatus problem={problem}>
        {isCall && (medium === 'audio' ? 'Audio call · ' : 'Video call · ')}
        {isTimed ? `${label} at ${time}` : label}
      </FormStatus>
      {isCall && !problem && <RoomNote>{`${partnerName} accepts it first.`}</RoomNote>}
      {error}
      <RoomButton
        label={busy ? 'Saving…' : isCall ? `Send to ${partnerName}` : 'Add the plan'}
        busy={busy}
        disabled={problem !== null || (!isCall && name.trim() === '')}
        onPress={() => isFine() && void add()}
      />
      <TextAction label="Close" onPress={onClose} />
    </RoomCard>
  );
}

const styles = StyleSheet.create({ form: { gap: 14 } });
