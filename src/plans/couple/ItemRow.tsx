/*
 * Draws one calendar entry or idea as a row, with the actions that fit its source: plans can be
 * changed, ticked or deleted, dates can be answered, and calls are just shown. The row stores
 * nothing itself. Each action goes up through the shared rows object, and the open form is known
 * by a single key held by the caller, so opening one row closes another. EditForm sits under the
 * row while that key matches.
 */
import { type Ref, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { AnswerSwitch, IconCalendar, IconSquare, IdeaThumb, MediaRow, PillAction, useCouplesInk } from '@/couples/kit';
import type { CouplePlan } from '@/couples/data/plans';
import type { DayKey } from '@/dayKey';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { screenReader } from '@/platform/keys/screenReader';
import { IconCheck, IconPhone, IconVideo } from '@/ui/dev2/icons';
import type { RoomEvent } from '../data/events';
import { EditForm, type Edited } from './EditForm';
import { detailLine, type Entry, type Pair } from './entries';

type Section = 'day' | 'coming' | 'month' | 'ideas';

/** What the rows of all sections can do. */
export type Rows = Pair & {
  today: DayKey;
  /** The row whose form is open. */
  editing: string | null;
  /**
   * Takes the row's key to open its form, or null to close whichever is open.
   */
  onEdit: (row: string | null) => void;
  /**
   * Must reject when the save fails, since the form learns of a failure from the promise.
   */
  onSave: (plan: CouplePlan, edited: Edited) => Promise<void>;
  /**
   * Called for done and open plans alike, so the handler has to look at the plan to know which way
   * the tick goes.
   */
  onTick: (plan: CouplePlan) => void;
  onRemove: (plan: CouplePlan) => void;
  onAnswer: (event: RoomEvent, reply: Answer) => void;
};

export type Answer = 'coming' | 'cannot';
const ANSWERS = [
  { key: 'coming', label: "I'm going" },
  { key: 'cannot', label: "Can't go" },
] as const;

type Props = { entry: Entry; section: Section; last: boolean; rows: Rows };

/** A plan, a call or a date in a list. */
export function ItemRow({ entry, section, last, rows }: Props) {
  const { muted, body, hair } = useDev2();
  // The section is part of the key because one plan can stand in more than one section, and its id
  // alone would open a form in each of them. A plan with id "p1" under the coming days has the key
  // "coming:plan:p1".
  const key = `${section}:${entry.source}:${entry.id}`;
  const isOpen = entry.source === 'plan' && rows.editing === key;
  const toggle = () => rows.onEdit(isOpen ? null : key);
  const isIdea = section === 'ideas';
  const close = `Stop changing ${entry.title}`;
  // Points at the button that opens the form. Ideas attach it to the pill on the right, other
  // plans to the one in PlanActions; canChange is false for ideas, so the two never claim it
  // together.
  const opener = useRef<View>(null);
  // The day is compared with today as text, which works for zero-padded keys such as "2026-06-05".
  // A date can be answered through the whole of its day, even after its starting time.
  return (
    <View style={isOpen && [styles.open, { borderColor: hair.base }]}>
      <MediaRow
        big
        last={last || isOpen}
        thumb={isIdea ? <IdeaThumb /> : <Thumb entry={entry} onTick={rows.onTick} />}
        title={entry.title}
        sub={
          <View style={styles.sub}>
            <DText s="small" color={entry.done ? muted : body}>
              {detailLine(entry, rows, section === 'coming' ? rows.today : undefined)}
            </DText>
            {entry.source === 'plan' && (
              <PlanActions
                opener={opener}
                plan={entry.plan}
                canChange={!isIdea && !entry.done}
                isOpen={isOpen}
                toggle={toggle}
                rows={rows}
              />
            )}
            {entry.source === 'event' && entry.day >= rows.today && <EventAnswer event={entry.event} rows={rows} />}
          </View>
        }
        right={
          isIdea && !entry.done ? (
            <PillAction
              ref={opener}
              label={isOpen ? 'Close' : 'Pick a day'}
              accessibilityLabel={isOpen ? close : `Pick a day for ${entry.title}`}
              onPress={toggle}
            />
          ) : undefined
        }
      />
      {isOpen && (
        <EditForm
          plan={entry.plan}
          today={rows.today}
          partnerName={rows.partner.name}
          onClose={() => {
            rows.onEdit(null);
            // The form is about to disappear, so the screen reader's focus goes back to the button
            // that opened it, which stays mounted throughout.
            screenReader.moveTo(opener.current);
          }}
          onSave={(edited) => rows.onSave(entry.plan, edited)}
        />
      )}
    </View>
  );
}

function Thumb({ entry, onTick }: { entry: Entry; onTick: Rows['onTick'] }) {
  const p = useDev2();
  // Plans get a checkbox instead of an icon. Ideas never reach this, as their rows use IdeaThumb,
  // so they cannot be ticked from the list.
  if (entry.source === 'plan') {
    return (
      <Press
        accessibilityRole="checkbox"
        aria-checked={entry.done}
        accessibilityLabel={entry.title}
        hitSlop={12}
        onPress={() => onTick(entry.plan)}
        style={[
          styles.box,
          { borderColor: p.hair.dashStrong },
          entry.done && { borderColor: p.accent.base, backgroundColor: p.accent.base },
        ]}
      >
        {entry.done && <IconCheck size={13} strokeWidth={2.6} color={p.onAccent} />}
      </Press>
    );
  }
  // Plans have returned above, so what is neither a date nor an audio call is a video call.
  const Icon = entry.source === 'event' ? IconCalendar : entry.call.kind === 'audio' ? IconPhone : IconVideo;
  return (
    <IconSquare s={32}>
      <Icon size={16} strokeWidth={1.7} color={p.body} />
    </IconSquare>
  );
}

type ActionProps = {
  opener: Ref<View>;
  plan: CouplePlan;
  canChange: boolean;
  isOpen: boolean;
  toggle: () => void;
  rows: Rows;
};

/** Either of the two changes a plan that is still to come; only who added it deletes it. */
function PlanActions({ opener, plan, canChange, isOpen, toggle, rows }: ActionProps) {
  const { leave } = useCouplesInk();
  const canDelete = plan.addedBy === rows.me;
  // Returning null keeps an empty, spaced row from being drawn, as for a done plan that the
  // partner added.
  if (!canChange && !canDelete) return null;
  return (
    <View style={styles.actions}>
      {canChange && (
        <PillAction
          ref={opener}
          label={isOpen ? 'Close' : 'Change'}
          accessibilityLabel={isOpen ? `Stop changing ${plan.title}` : `Change the day, time or name of ${plan.title}`}
          onPress={toggle}
        />
      )}
      {canDelete && (
        <Press
          accessibilityRole="button"
          accessibilityLabel={`Delete ${plan.title}`}
          hitSlop={10}
          onPress={() => rows.onRemove(plan)}
        >
          <DText s="chip" color={leave}>
            Delete
          </DText>
        </Press>
      )}
    </View>
  );
}

type AnswerProps = { event: RoomEvent; rows: Pick<Rows, 'me' | 'onAnswer'>; bordered?: boolean };

export function EventAnswer({ event, rows: { me, onAnswer }, bordered }: AnswerProps) {
  // Undefined when the reader has not replied. The switch has two choices, so a reply that is
  // neither of them also shows as nothing chosen.
  const mine = event.replies.find(({ userId }) => userId === me)?.reply;
  return (
    <AnswerSwitch
      items={ANSWERS}
      value={mine === 'coming' || mine === 'cannot' ? mine : null}
      onChange={(reply) => onAnswer(event, reply)}
      bordered={bordered}
    />
  );
}

/**
 * The tick box is 22 wide with a margin of 5 on both sides, 32 in all, to match the 32 given to
 * IconSquare and keep titles in line.
 */
const styles = StyleSheet.create({
  open: { borderBottomWidth: 1 },
  sub: { gap: 8, marginTop: 2 },
  box: {
    width: 22,
    height: 22,
    marginHorizontal: 5,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: 7,
  },
  actions: { flexDirection: 'row', alignItems: 'center', gap: 14 },
});
