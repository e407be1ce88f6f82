/*
 * Shows who may control what a circle watches and lets those who can manage it change that. A
 * small store is built once per mounted section and holds the setting and the last problem, and
 * the component subscribes to both. Each change goes through one path: lay it over the held
 * setting, write it, then read again. The section draws nothing until a reading says that the
 * setting applies.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { eachTimeOnline } from '@/backend/client/online';
import { report, reported } from '@/backend/client/report';
import { space } from '@/design/tokens/dev2Scales';
import { createSettledSwitch } from '@/presence/sharing/settledSwitch';
import type { RoomMember } from '@/rooms/room';
import { createStore, useStore } from '@/store';
import { IconScreen } from '@/ui/classic/icons';
import {
  readWatchControl,
  setWatchChosen,
  setWatchControl,
  toggleChosen,
  WATCH_CONTROL_MODES,
  WATCH_CONTROL_NOTE,
  WATCH_CONTROL_PEOPLE,
  WATCH_CONTROL_TITLE,
  type WatchControl,
  watchControlLabel,
  type WatchControlMode,
} from '@/watch/watchControl';
import { watchControlRefusal } from '@/watch/rules/control';
import { xs } from '../kit/chatx';
import { ChoiceSheet } from '../kit/ChoiceSheet';
import { XToggle } from '../kit/controls';
import { MemberHex } from '../kit/people';
import { AppIcon, GlassList, GlassRow, RowTag } from '../kit/rows';
import { XKicker, XLine } from '../kit/texts';

/** Who may control what a circle watches, as the user has just put it. */
function createWatchControl(roomId: string) {
  // Starts as null, meaning nothing has been read yet. The callbacks below have to cope with that
  // value.
  const control = createSettledSwitch<WatchControl | null>(null, () => readWatchControl(roomId));
  const problem = createStore<string | null>(null);
  // Catches its own failure and reports it, so a failed reading puts no message in front of the
  // user.
  const read = () => control.refresh().catch(reported('circleInfo.watchControl.read'));

  // `lay` computes the new setting from the held one, `write` sends it, and `where` labels a
  // failure in the report. Failures of the write end up in `problem` and aren't thrown on, which
  // lets callers drop the promise.
  async function change(
    lay: (held: WatchControl) => WatchControl,
    write: (whole: WatchControl) => Promise<unknown>,
    where: string,
  ) {
    // Clears the message of an earlier failure before the new try.
    problem.set(null);
    try {
      await control.change(
        'control', // one setting: who is chosen matters in one of the modes only
        (held) => held && lay(held),
        async (whole) => {
          // Asked for at the time of writing, and null if no setting was held. Nothing is sent
          // then.
          const wished = whole();
          if (wished) await write(wished);
        },
      );
    } catch (error) {
      report(error, where);
      // A refusal with its own text comes first; any other error gets the general wording.
      problem.set(watchControlRefusal(error) ?? humanError(error, "That didn't change. Try again."));
    }
    // Runs after success and failure alike, so what is shown is brought back to what is stored.
    void read();
  }

  return {
    shown: control.shown,
    problem,
    read,
    // Replaces the mode and keeps `chosen`, so the list of people isn't lost locally when
    // switching to another mode and back.
    setMode: (mode: WatchControlMode) =>
      change(
        (held) => ({ ...held, mode }),
        () => setWatchControl(roomId, mode),
        'circleInfo.watchControl.mode',
      ),
    // Sends the complete list and not just the one person. With A chosen, switching B on lays B
    // over the held list, and the write takes the list from the whole setting.
    choose: (userId: string, on: boolean) =>
      change(
        (held) => ({ ...held, chosen: toggleChosen(held.chosen, userId, on) }),
        ({ chosen }) => setWatchChosen(roomId, chosen),
        'circleInfo.watchControl.chosen',
      ),
  };
}

type Props = { roomId: string; members: readonly RoomMember[] };

/** Who may play, pause and skip for a circle. */
export function WatchControlSection({ roomId, members }: Props) {
  // The initializer runs on mount only, so a new `roomId` alone would keep the old room's store.
  // CircleInfo passes the room id as `key` for this reason.
  const [control] = useState(() => createWatchControl(roomId));
  // What `eachTimeOnline` returns is the effect's cleanup, which ends the repeated reading on
  // unmount.
  useEffect(() => eachTimeOnline(control.read), [control]);
  const shown = useStore(control.shown);
  const problem = useStore(control.problem);
  const [isChoosing, setChoosing] = useState(false);
  // Stands after all the hooks, as their number must be the same in each render.
  if (!shown?.applies) return null;
  const { mode, chosen, canManage } = shown;
  const label = watchControlLabel(mode);
  return (
    <>
      <GlassList style={styles.next}>
        <GlassRow
          icon={<AppIcon icon={IconScreen} />}
          label={WATCH_CONTROL_TITLE}
          sub={canManage ? label : `${label}. ${WATCH_CONTROL_NOTE}`}
          chevron={canManage}
          last
          accessibilityLabel={`${WATCH_CONTROL_TITLE}: ${label}.${canManage ? '' : ` ${WATCH_CONTROL_NOTE}`}`}
          onPress={canManage ? () => setChoosing(true) : undefined}
        />
      </GlassList>
      {mode === 'chosen' && (
        <>
          <XKicker style={styles.kicker}>{WATCH_CONTROL_PEOPLE}</XKicker>
          <GlassList>
            {members.map((member, index) => (
              <PersonRow
                key={member.userId}
                member={member}
                isChosen={chosen.includes(member.userId)}
                canManage={canManage}
                last={index === members.length - 1}
                onToggle={(on) => void control.choose(member.userId, on)}
              />
            ))}
          </GlassList>
        </>
      )}
      {problem && <XLine error>{problem}</XLine>}
      {isChoosing && (
        <ChoiceSheet
          title={WATCH_CONTROL_TITLE}
          note={WATCH_CONTROL_NOTE}
          choices={WATCH_CONTROL_MODES.map((value) => ({ value, label: watchControlLabel(value) }))}
          value={mode}
          onPick={(picked) => {
            // The sheet closes without waiting for the write. If that fails, the message appears
            // in the section itself.
            setChoosing(false);
            void control.setMode(picked);
          }}
          onClose={() => setChoosing(false)}
        />
      )}
    </>
  );
}

type RowProps = {
  member: RoomMember;
  isChosen: boolean;
  canManage: boolean;
  last: boolean;
  onToggle: (on: boolean) => void;
};

/**
 * Admins get a tag in place of a switch, whether or not they are in the chosen list. For the
 * others, managers see a switch, and everybody else sees a tag on chosen people and nothing on the
 * rest.
 */
function PersonRow({ member: { name, tone, isSelf, isAdmin }, isChosen, canManage, last, onToggle }: RowProps) {
  const spoken = isAdmin ? `${name}, Admin` : isChosen ? `${name}, can control Watch` : name;
  return (
    <GlassRow
      icon={<MemberHex tone={isSelf ? 'you' : tone} letter={name} />}
      label={name}
      last={last}
      accessibilityLabel={spoken}
      right={
        isAdmin ? (
          <RowTag>Admin</RowTag>
        ) : canManage ? (
          <XToggle value={isChosen} label={`${name} can control Watch`} onChange={onToggle} />
        ) : (
          isChosen && <RowTag>Can control</RowTag>
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  next: { marginTop: space.cardGap },
  kicker: { marginTop: xs.section, marginBottom: 10 },
});
