/*
 * Collects a plan or a call for one given day and hands it to the parent to be stored. The fields
 * have no state of their own: planFormIn reads them all from one draft string, and enter writes
 * the whole form back on each change. Pressing the button checks the time once more, then send
 * runs store and shows its progress or error.
 */
import { StyleSheet } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { clock } from '@/clock';
import { RoomButton, RoomCard, RoomField, RoomNote, RoomSegments, TextAction } from '@/couples/kit';
import type { CouplePlanKind } from '@/couples/data/plans';
import { type DayKey, dateAt } from '@/dayKey';
import { useDraft } from '@/rooms/drafts';
import { dayKey, dayLabel } from '../data/days';
import { AddTimePill, FormStatus, KindPills, useProblem, useSending } from './formParts';
import { type PlanForm, planFormIn } from './planForm';
import { PLAN_KINDS } from './planKinds';
import { TimeSteppers } from './TimeSteppers';

/**
 * A call carries its full start time, while a plan has only a time of day or null, because the
 * parent knows the day.
 */
export type Added =
  | { kind: 'call'; medium: PlanForm['medium']; startsAt: Date }
  | { kind: CouplePlanKind; name: string; time: string | null };

const KINDS = [{ key: 'call' as const, label: 'Call' }, ...PLAN_KINDS];
const MEDIA = [
  { key: 'audio', label: 'Audio' },
  { key: 'video', label: 'Video' },
] as const;
/**
 * A start must be at least a minute away. At 14:00:30 a start at 14:01 is refused, and 14:02 is
 * accepted.
 */
const SOONEST_MS = 60_000;

type Props = {
  roomId: string;
  day: DayKey;
  partnerName: string;
  /** Something was entered. */
  onBegin: () => void;
  /** May fail; the form then says so. */
  onAdd: (added: Added) => Promise<void>;
  onClose: () => void;
};

/** Plans something on a day, or asks the partner for a call. What was entered stays until it is saved. */
export function AddForm({ roomId, day, partnerName, onBegin, onAdd, onClose }: Props) {
  // The key holds the room, so each room keeps one draft, whichever day is picked.
  const [draft, setDraft, clearDraft] = useDraft(`plan:new:${roomId}`);
  const form = planFormIn(draft);
  const { kind, name, medium, hasTime, hour, minute } = form;
  const { busy, error, send } = useSending();

  const isCall = kind === 'call';
  const isTimed = isCall || hasTime;
  const time = clock(hour, minute);
  // If no date can be made, the start of 1970 stands in. It lies in the past, so a timed form is
  // refused instead of being sent with a broken date.
  const startsAt = dateAt(day, hour, minute) ?? new Date(0);
  const { problem, isFine } = useProblem((now) => {
    // The day is checked first, so a past day is named as such even when its time has passed too.
    // A plan without a time is fine for the whole of today.
    if (!(day >= dayKey(now))) return 'day-passed';
    return isTimed && startsAt.getTime() < now.getTime() + SOONEST_MS ? 'time-passed' : null;
  });
  const hint = PLAN_KINDS.find(({ key }) => key === kind)?.hint ?? '';
  const label = dayLabel(day);

  function enter(part: Partial<PlanForm>) {
    // The whole form is written, not just the changed part. A name typed for a plan is therefore
    // still there after a switch to Call and back.
    setDraft(JSON.stringify({ ...form, ...part }));
    onBegin();
  }

  async function store(added: Added) {
    // A rejection here skips the clearing, so the entry is still in the form for another try.
    await onAdd(added);
    clearDraft();
  }

  // The name is trimmed only on saving, and a time that was switched off goes out as null although
  // the draft keeps its hour and minute.
  const add = () =>
    kind === 'call'
      ? send(
          'couples.plans.call',
          () => store({ kind, medium, startsAt }),
          () => "Your call plan didn't save. Nothing was sent. Try again.",
        )
      : send(
          'couples.plans.add',
          () => store({ kind, name: name.trim(), time: hasTime ? time : null }),
          (failure) => humanError(failure, "That plan didn't save. Try again."),
        );

  return (
    <RoomCard style={styles.form}>
      <KindPills kinds={KINDS} value={kind} onChange={(next) => enter({ kind: next })} />
      {isCall ? (
        <RoomSegments items={MEDIA} value={medium} onChange={(next) => enter({ medium: next })} />
      ) : (
        <>
          <RoomField
            value={name}
            onChangeText={(next) => enter({ name: next })}
            placeholder={hint}
            label={`Add: ${hint}`}
            maxLength={120}
          />
          <AddTimePill on={hasTime} onChange={(next) => enter({ hasTime: next })} />
        </>
      )}
      {isTimed && (
        <TimeSteppers
          hour={hour}
          minute={minute}
          onHour={(next) => enter({ hour: next })}
          onMinute={(next) => enter({ minute: next })}
        />
      )}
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
