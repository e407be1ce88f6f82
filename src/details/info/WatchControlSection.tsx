import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { humanError } from '@/backend/client/humanError';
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
  watchControlRefusal,
} from '@/watch/watchControl';
import { xs } from '../kit/chatx';
import { ChoiceSheet } from '../kit/ChoiceSheet';
import { XToggle } from '../kit/controls';
import { MemberHex } from '../kit/people';
import { AppIcon, GlassList, GlassRow, RowTag } from '../kit/rows';
import { XKicker, XLine } from '../kit/texts';

type WatchPerson = Pick<RoomMember, 'userId' | 'name' | 'tone' | 'isAdmin' | 'isSelf'> & { chosen: boolean };

/** Who may control what a circle watches, as shown and as the user has just put it. */
function createWatchControl(roomId: string) {
  const control = createSettledSwitch<WatchControl | null>(null, () => readWatchControl(roomId));
  const problem = createStore<string | null>(null);
  const read = () => control.refresh().catch(reported('circleInfo.watchControl.read'));

  type Write = (whole: WatchControl) => Promise<unknown>;
  async function change(part: Partial<WatchControl> | ((held: WatchControl) => Partial<WatchControl>), write: Write, where: string) {}

  return { shown: control.shown, problem, read };
}

type ListProps = {
  title: string;
  value: string;
  note: string;
  canManage: boolean;
  onChoose: () => void;
  peopleTitle: string;
  people: readonly WatchPerson[] | null;
  onToggle: (userId: string, on: boolean) => void;
  error: string | null;
};

export function WatchControlList({ title, value, note, canManage, people, onToggle, error, ...props }: ListProps) {
  return (
    <>
      <GlassList style={styles.next}>
        <GlassRow
          icon={<AppIcon icon={IconScreen} />}
          label={title}
          sub={canManage ? value : `${value}. ${note}`}
          chevron={canManage}
          last
          accessibilityLabel={`${title}: ${value}.${canManage ? '' : ` ${note}`}`}
          onPress={canManage ? props.onChoose : undefined}
        />
      </GlassList>
      {people && people.length > 0 && (
        <>
          <XKicker style={styles.kicker}>{props.peopleTitle}</XKicker>
          <GlassList>
            {people.map((person, index) => (
              <PersonRow
                key={person.userId}
                person={person}
                canManage={canManage}
                last={index === people.length - 1}
                onToggle={(on) => onToggle(person.userId, on)}
              />
            ))}
          </GlassList>
        </>
      )}
      {error && <XLine error>{error}</XLine>}
    </>
  );
}

type RowProps = { person: WatchPerson; canManage: boolean; last: boolean; onToggle: (on: boolean) => void };

function PersonRow({ person: { name, tone, isSelf, isAdmin, chosen }, canManage, last, onToggle }: RowProps) {
  const spoken = isAdmin ? `${name}, Admin` : chosen ? `${name}, can control Watch` : name;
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
          <XToggle value={chosen} label={`${name} can control Watch`} onChange={onToggle} />
        ) : (
          chosen && <RowTag>Can control</RowTag>
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  next: { marginTop: space.cardGap },
  kicker: { marginTop: xs.section, marginBottom: 10 },
});
