/*
 * Shows a couple's month, the picked day, what is coming up and their ideas, and lets them add,
 * change, tick and answer. Plans, calls and events from usePlans are merged into one list, from
 * which the marks and the lists of entries are derived on each render. Changes go out through the
 * row handlers or add, mostly by way of act. Picked day and shown month are separate states, so
 * paging through months leaves the day alone. An unfinished plan's day is kept as a draft, so the
 * form can open again after the screen was left.
 */
import { router } from 'expo-router';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useBirthday } from '@/account/birthdays/useBirthday';
import { phoneTimeZone } from '@/backend/push/syncTimeZone';
import { schedule } from '@/calls/callPlans';
import {
  DashedAdd,
  MonthCard,
  RoomError,
  RoomList,
  RoomNote,
  RoomSection,
  RoomSkeleton,
  TextAction,
  useCouplesInk,
} from '@/couples/kit';
import { addPlan, editPlan, removePlan, setPlanDone } from '@/couples/data/plans';
import type { DayKey } from '@/dayKey';
import { MotionList, MotionRow } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { screenReader } from '@/platform/keys/screenReader';
import { useDraft } from '@/rooms/drafts';
import type { RoomPerson } from '@/rooms/room';
import { createTurnsEach } from '@/turns';
import { planChange } from '../data/countdown';
import { itemsOn, markedDays, monthGroups, upcomingItems } from '../data/dayItems';
import { countdownLabel, dayKey, dayLabel, monthCells, monthLabel, monthOf, partsOf, shiftMonth } from '../data/days';
import { replyTo } from '../data/events';
import { useNow } from '../useNow';
import { AddForm, type Added } from './AddForm';
import { DateCard } from './DateCard';
import { entriesOf, type Entry } from './entries';
import { Ideas } from './Ideas';
import { birthdayName, importantDays } from './importantDays';
import { ItemRow, type Rows } from './ItemRow';
import { withPlanId } from './planIds';
import { GONE, usePlans } from './usePlans';

/** Before a section, beside the distance that everything keeps. */
const SECTION = 16;

type Props = { roomId: string; me: string; myName: string; partner: RoomPerson };

/** All days of the couple on one calendar, what is coming up, and their ideas. */
export function CalendarView({ roomId, me, myName, partner }: Props) {
  const now = useNow();
  const today = dayKey(now);
  const { plans, calls, events, dates, loading, error, note, load, act } = usePlans(roomId);
  // Both begin at today, then part ways: the arrows change only the month, and a tap on a cell
  // changes only the day.
  const [day, setDay] = useState(today);
  const [month, setMonth] = useState(() => monthOf(today));
  const [isAdding, setAdding] = useState(false);
  const adder = useRef<View>(null);
  // Holds the day on which writing began, apart from the text that AddForm keeps under its own
  // key.
  const [begunOn, setBegunOn, endBegun] = useDraft(`plan:new:${roomId}:day`);
  const [editing, setEditing] = useState<string | null>(null);
  // The day seen at the last check, kept to notice that midnight has passed.
  const [lastToday, setLastToday] = useState(today);
  // Passed as an initialiser, so one queue lasts as long as the component. A new one on each
  // render would forget the answers still under way.
  const [inTurn] = useState(createTurnsEach); // the last of quick answers counts
  const important = useImportant(month, dates, { me, partner });

  const entries = entriesOf(plans, calls, events);
  const marked = markedDays(entries, month);
  const onDay = itemsOn(entries, day);
  const names = important.get(day);
  // The editing string ends with the plan's id and may have something before it, hence endsWith.
  // While loading, a plan absent from the list isn't taken as gone.
  const isEditedGone = editing !== null && !loading && !plans.some(({ id }) => editing.endsWith(id));
  const problem = error ?? (isEditedGone ? GONE : null);
  const thisMonth = monthLabel(month, now.getFullYear());

  function endAdding() {
    setAdding(false);
    // The kept day must go too, or the check during render would open the form again at once.
    endBegun();
  }
  /** What opened the form is there again, and has the focus. */
  function closeForm() {
    endAdding();
    // The add button is mounted again only after the form has gone, so the focus waits for the
    // next frame.
    requestAnimationFrame(() => screenReader.moveTo(adder.current));
  }
  function pick(picked: DayKey) {
    setDay(picked);
    endAdding();
  }
  // Moves day and month together but leaves an open form alone, which the two checks during render
  // rely on. The show function does the same and also ends adding.
  function turnTo(shown: DayKey) {
    setDay(shown);
    setMonth(monthOf(shown));
  }
  function show(shown: DayKey) {
    turnTo(shown);
    endAdding();
  }

  // Whoever has looked at the chat meanwhile finds the plan open that they were writing.
  if (begunOn >= today && !isAdding) {
    // State is set during render here, and it settles because isAdding is then true. A begun day
    // that has passed is left alone, as the form takes no plans for it.
    turnTo(begunOn);
    setAdding(true);
  }

  // At midnight whoever looks at today goes on doing so, unless they are writing a plan or changing one.
  if (lastToday !== today) {
    // Updated first, so the check is false on the next render. Someone looking at 5 June when it
    // turns into 6 June is moved along, while someone looking at 9 June stays there.
    setLastToday(today);
    if (day === lastToday && !isAdding && editing === null) turnTo(today);
  }

  const rows: Rows = {
    me,
    myName,
    partner,
    today,
    editing,
    onEdit: setEditing,
    async onSave(plan, { kind, name, day: onDate, time: atTime }) {
      const isSame = planChange(plan, { onDate, atTime }) === 'same'; // the partner may have moved it meanwhile
      // Day, time and zone are sent only if the user changed them, so an edited title doesn't undo
      // a move by the partner. If saving fails, the lines below don't run and the row stays open.
      await editPlan(plan.id, { kind, title: name, ...(!isSame && { onDate, atTime, tz: phoneTimeZone() }) });
      setEditing(null);
      // An idea without a day has nowhere to turn to, so the calendar stays where it is.
      if (onDate) show(onDate);
      load();
    },
    onTick: (plan) =>
      void act('couples.plans.tick', async () => {
        // A tick asks for the opposite of what the row showed. If the answer says that somebody
        // else did it, the returned text becomes the note, and null leaves nothing to say.
        const wanted = plan.doneAt === null;
        const { done, doneBy } = await setPlanDone(plan.id, wanted);
        return wanted && done && doneBy !== me ? `${partner.name} had already ticked “${plan.title}”.` : null;
      }),
    onRemove(plan) {
      // The editor closes before the plan goes, or the missing plan would be reported as gone
      // while still being edited.
      if (editing?.endsWith(plan.id)) setEditing(null);
      void act('couples.plans.remove', () => removePlan(plan.id));
    },
    // Turns are kept for each event id, so answers to different events don't hold each other up.
    onAnswer: (event, reply) =>
      void act('couples.plans.answer', () => inTurn(event.id, () => replyTo(event.id, reply))),
  };

  async function add(added: Added) {
    // A failure passes up to AddForm, which shows it and keeps the draft. The form closes and the
    // list loads again only after the plan is stored.
    await storeAdded(added, day, { roomId, me, isThere: (id) => plans.some((plan) => plan.id === id) });
    closeForm();
    screenReader.announce('Plan saved');
    load();
  }

  return (
    <View style={styles.view}>
      <MonthCard
        label={thisMonth}
        onPrev={() => setMonth(shiftMonth(month, -1))}
        onNext={() => setMonth(shiftMonth(month, 1))}
        cells={monthCells(month).map((cell) =>
          cell === null
            ? null
            : {
                key: cell,
                day: partsOf(cell)?.day ?? 0,
                today: cell === today,
                picked: cell === day,
                marked: marked.has(cell),
                important: important.get(cell),
                a11y: `${dayLabel(cell)}${cell === today ? ', today' : ''}${marked.has(cell) ? ', has plans' : ''}`,
                // Cells belong to the month on show, so picking one needs no change of month. It
                // does end an open form, because that form was meant for the day before the tap.
                onPress: () => pick(cell),
              },
        )}
      />
      {(day !== today || thisMonth !== monthLabel(monthOf(today), now.getFullYear())) && (
        <TextAction label="Back to today" onPress={() => show(today)} />
      )}

      <RoomSection top={SECTION} title={countdownLabel(day, today)} aside={dayLabel(day)} />
      {onDay.map(
        (entry) =>
          entry.source === 'event' && (
            <DateCard
              key={entry.id}
              event={entry.event}
              time={entry.time}
              now={now}
              canAnswer={day >= today}
              tone={partner.tone}
              rows={rows}
            />
          ),
      )}
      {names && <RoomNote>{names.join(' · ')}</RoomNote>}
      {loading ? (
        <RoomSkeleton rows={1} label="Loading your plans" />
      ) : onDay.length === 0 && !names ? (
        <RoomNote faint>Nothing on this day.</RoomNote>
      ) : (
        <Entries entries={onDay.filter(({ source }) => source !== 'event')} section="day" rows={rows} />
      )}
      {day >= today && (
        <DashedAdd
          title={`Add a date on ${dayLabel(day)}`}
          accessibilityLabel={`Add a shared date on ${dayLabel(day)}, for you both to answer going or can't go`}
          onPress={() => router.push({ pathname: '/couples/event/new', params: { room: roomId, day } })}
        />
      )}
      <MotionList>
        {isAdding ? (
          <MotionRow key="form">
            <AddForm
              roomId={roomId}
              day={day}
              partnerName={partner.name}
              onBegin={() => setBegunOn(day)}
              onAdd={add}
              onClose={closeForm}
            />
          </MotionRow>
        ) : (
          day >= today && (
            <MotionRow key="add">
              <DashedAdd ref={adder} title={`Add a plan on ${dayLabel(day)}`} onPress={() => setAdding(true)} />
            </MotionRow>
          )
        )}
      </MotionList>
      {problem && <RoomError>{problem}</RoomError>}
      {note && (
        <View aria-live="polite">
          <RoomNote>{note}</RoomNote>
        </View>
      )}

      <RoomSection top={SECTION} title="Coming up" />
      {loading ? (
        <RoomSkeleton rows={1} label="Loading your plans" />
      ) : (
        <Entries
          entries={upcomingItems(entries, today)}
          section="coming"
          rows={rows}
          empty="Nothing coming up yet. Pick a day and add a plan."
        />
      )}

      <RoomSection top={SECTION} title={`All of ${thisMonth}`} />
      {loading ? (
        <RoomSkeleton rows={1} label="Loading your plans" />
      ) : (
        <Month groups={monthGroups(entries, month)} rows={rows} empty={`Nothing in ${thisMonth}.`} />
      )}

      <Ideas
        roomId={roomId}
        ideas={plans.filter(({ onDate }) => onDate === null)}
        loading={loading}
        rows={rows}
        onAdd={(kind, title) =>
          act('couples.plans.add', () =>
            withPlanId(`${roomId} ${kind} ${title}`, (id) => addPlan(roomId, me, { kind, title }, id)),
          )
        }
      />
    </View>
  );
}

/**
 * The isThere function looks an id up in the loaded plans, so storeAdded can pass on that question
 * without knowing the list.
 */
type Place = { roomId: string; me: string; isThere: (planId: string) => boolean };

async function storeAdded(added: Added, day: DayKey, { roomId, me, isThere }: Place) {
  // Room, day and entry become one string, so the same entry gives the same words on a second try
  // and a changed one gives others. Dates turn into ISO text in it.
  const words = JSON.stringify([roomId, day, added]);
  if (added.kind === 'call') {
    const { medium, startsAt } = added;
    // A planned call happens once and rings everyone in the room, so there is nobody to invite by
    // name.
    const call = { roomId, startsAt, kind: medium, ringEveryone: true, weekly: false, invitees: [] };
    return withPlanId(words, (id) => schedule({ id, ...call }));
  }
  const { kind, name, time } = added;
  const plan = { kind, title: name, onDate: day, atTime: time, tz: phoneTimeZone() };
  // Only plans pass isThere along, as it searches plans and knows nothing of calls.
  return withPlanId(words, (id) => addPlan(roomId, me, plan, id), { key: roomId, isThere });
}

function useImportant(
  month: Parameters<typeof importantDays>[0],
  dates: Parameters<typeof importantDays>[1],
  { me, partner }: Pick<Props, 'me' | 'partner'>,
) {
  // Both hooks run on every render, as React requires. A birthday that is not known is left out of
  // the list, and the user's own is named without a name.
  const [mine, theirs] = [useBirthday(me), useBirthday(partner.userId)];
  return importantDays(month, dates, [
    ...(mine ? [{ ...mine, name: birthdayName(null, true) }] : []),
    ...(theirs ? [{ ...theirs, name: birthdayName(partner.name, false) }] : []),
  ]);
}

type EntriesProps = { entries: readonly Entry[]; section: 'day' | 'coming' | 'month'; rows: Rows; empty?: string };

/**
 * Without an empty text an empty list draws nothing. The day section relies on this: on a day with
 * only events, their cards stand above and no entries are left for the list. The source is part of
 * the key because ids from different sources could be equal.
 */
function Entries({ entries, section, rows, empty }: EntriesProps) {
  if (entries.length === 0) return empty ? <RoomNote faint>{empty}</RoomNote> : null;
  return (
    <RoomList>
      {entries.map((entry, index) => (
        <ItemRow
          key={`${entry.source}:${entry.id}`}
          entry={entry}
          section={section}
          last={index === entries.length - 1}
          rows={rows}
        />
      ))}
    </RoomList>
  );
}

type MonthProps = { groups: { day: DayKey; items: Entry[] }[]; rows: Rows; empty: string };

/**
 * Each day becomes a heading with its entries below. Today's heading gets another colour and the
 * word Today, judged by the day in rows, so it follows the calendar past midnight.
 */
function Month({ groups, rows, empty }: MonthProps) {
  const { muted } = useDev2();
  const { word } = useCouplesInk();
  if (groups.length === 0) return <RoomNote faint>{empty}</RoomNote>;
  return groups.map(({ day, items }) => {
    const isToday = day === rows.today;
    return (
      <View key={day} style={styles.group}>
        <DText s="last" color={isToday ? word : muted} accessibilityRole="header">
          {isToday ? `Today · ${dayLabel(day)}` : dayLabel(day)}
        </DText>
        <Entries entries={items} section="month" rows={rows} />
      </View>
    );
  });
}

const styles = StyleSheet.create({ view: { gap: 12 }, group: { gap: 8 } });
