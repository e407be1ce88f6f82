import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BirthdayField } from '@/account/birthdays/BirthdayField';
import type { Birthday } from '@/account/birthdays/birthdayRules';
import { humanError } from '@/backend/client/humanError';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTick } from '@/design/theme/useTick';
import { Kicker } from '@/design/type/headings';
import { IconCalendar } from '@/ui/classic/icons';
import {
  type CoupleDate,
  coupleDateName,
  coupleDateValue,
  daysUntil,
  sortCoupleDates,
  untilLabel,
} from '../data/dates';
import { readCoupleDates, removeCoupleDate, setCoupleDate } from '../data/datesData';
import { RoomButton, TextAction } from '../kit/buttons';
import { RoomCard, RoomList, RoomSection } from '../kit/cards';
import { RoomSegments } from '../kit/choices';
import { accentInk } from '../kit/couplesInk';
import { RoomError, RoomNote, RoomSkeleton } from '../kit/feedback';
import { FieldKicker, RoomField } from '../kit/fields';
import { RoomRow } from '../kit/rows';

const kinds = [
  { key: 'together', label: 'Together since' },
  { key: 'wedding', label: 'Wedding day' },
  { key: 'other', label: 'Another day' },
] as const;

/** A date that is being added, or changed when it has an id. */
type CoupleDateEdit = { id: string | null; kind: CoupleDate['kind']; label: string; day: Birthday | null };

const LONGEST_NAME = 40;

/** The couple's days, as read: null before that. */
export function useCoupleDates(roomId: string) {
  const [dates, setDates] = useState<CoupleDate[] | null>(null);
  const [message, setMessage] = useState<string | null>(null);
  const [asked, setAsked] = useState(0);
  useEffect(() => {
    let isCurrent = true;
    async function read() {
      try {
        const found = await readCoupleDates(roomId);
        if (!isCurrent) return;
        setDates(sortCoupleDates(found));
        setMessage(null);
      } catch (error) {
        report(error, 'couplesInfo.dates');
        if (isCurrent) setMessage(humanError(error, "We couldn't load your dates. Try again."));
      }
    }
    const release = eachTimeOnline(read);
    return () => {
      release();
      isCurrent = false;
    };
  }, [roomId, asked]);
  return { dates, message, setMessage, reload: () => setAsked((count) => count + 1) };
}

type Props = ReturnType<typeof useCoupleDates> & { roomId: string };

/** The days that the two celebrate, and a way to add and change them. */
export function OurDates({ roomId, dates, message, setMessage, reload }: Props) {
  const p = useDev2();
  const [edit, setEdit] = useState<CoupleDateEdit | null>(null);
  const [isBusy, setIsBusy] = useState(false);
  const today = new Date(useTick());

  function add() {
    const kind = kinds.find(({ key }) => !dates?.some((date) => date.kind === key))?.key ?? 'other';
    setEdit({ id: null, kind, label: '', day: null });
  }

  async function act(where: string, sentence: string, work: () => Promise<unknown>) {
    setIsBusy(true);
    setMessage(null);
    try {
      await work();
      setEdit(null);
      reload();
    } catch (error) {
      report(error, where);
      const isFull = String(Object(error).message).includes('too_many_dates');
      setMessage(isFull ? 'You can keep up to twelve other days. Remove one first.' : humanError(error, sentence));
    }
    setIsBusy(false);
  }

  const save = ({ id, kind, label, day }: CoupleDateEdit) =>
    day &&
    void act('couplesInfo.setDate', "That date didn't save. Try again.", () =>
      setCoupleDate(roomId, { ...day, id, kind, label: label.trim() || null }),
    );
  const remove = (id: string) =>
    void act('couplesInfo.removeDate', "That date wasn't deleted. Try again.", () => removeCoupleDate(id));

  return (
    <>
      <RoomSection title="Our dates" {...(!edit && { action: '+ Add a date', onAction: add })} />
      {!dates && !message && <RoomSkeleton rows={1} label="Loading your dates" />}
      {dates && dates.length > 0 && (
        <RoomList style={styles.below}>
          {dates.map((date, i) => {
            const { id, kind, label, month, day, year } = date;
            const until = untilLabel(daysUntil(month, day, today, year));
            return (
              <RoomRow
                key={id}
                icon={<IconCalendar size={17} strokeWidth={1.7} color={accentInk(p)} />}
                title={coupleDateName(date)}
                detail={`${coupleDateValue(date)} · ${until}`}
                onPress={() => setEdit({ id, kind, label: label ?? '', day: { month, day, year } })}
                last={i === dates.length - 1}
              />
            );
          })}
        </RoomList>
      )}
      {dates?.length === 0 && !edit && (
        <View style={styles.below}>
          <RoomNote faint>
            No dates yet. Add the day you got together and Velmora marks it in your chat every year.
          </RoomNote>
        </View>
      )}
      {edit && (
        <DateEditor
          key={edit.id}
          edit={edit}
          busy={isBusy}
          onChange={setEdit}
          onSave={() => save(edit)}
          onDelete={remove}
          onCancel={() => setEdit(null)}
        />
      )}
      {message && <RoomError>{message}</RoomError>}
    </>
  );
}

type EditorProps = {
  edit: CoupleDateEdit;
  busy: boolean;
  onChange: (edit: CoupleDateEdit) => void;
  onSave: () => void;
  onDelete: (id: string) => void;
  onCancel: () => void;
};

function DateEditor({ edit, busy, onChange, onSave, onDelete, onCancel }: EditorProps) {
  const p = useDev2();
  const { id, kind, label, day } = edit;
  const name = label.trim();
  const isReady = day !== null && (kind !== 'other' || (name !== '' && name.length <= LONGEST_NAME));
  return (
    <RoomCard style={styles.editor}>
      <Kicker color={accentInk(p)}>{id ? 'Change a date' : 'Add a date'}</Kicker>
      {!id && <RoomSegments uneven items={kinds} value={kind} onChange={(next) => onChange({ ...edit, kind: next })} />}
      {kind === 'other' && (
        <>
          <FieldKicker>Name of the day</FieldKicker>
          <RoomField
            label="Name of the day"
            placeholder="What it is, such as First trip"
            maxLength={LONGEST_NAME}
            value={label}
            onChangeText={(text) => onChange({ ...edit, label: text })}
          />
        </>
      )}
      <BirthdayField
        value={day}
        onChange={(next) => onChange({ ...edit, day: next })}
        label={kinds.find(({ key }) => key === kind)?.label}
        placeholder="Choose the day"
        yearNote="With the year, the line on the day counts the years."
        future
        removable={false}
      />
      <RoomButton label={busy ? 'Saving…' : 'Save date'} busy={busy} disabled={!isReady || busy} onPress={onSave} />
      {id && <RoomButton variant="quiet" label="Delete this date" disabled={busy} onPress={() => onDelete(id)} />}
      <TextAction label="Cancel" disabled={busy} onPress={onCancel} />
      <RoomNote faint>
        On the day, from 9 in the morning, a line in your chat marks it and you both get a notification.
      </RoomNote>
    </RoomCard>
  );
}

const styles = StyleSheet.create({ below: { marginTop: 10 }, editor: { marginTop: 12, gap: 12 } });
