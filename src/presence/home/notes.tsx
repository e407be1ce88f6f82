/*
 * Notes that the home tab can show above its other content: silence, a low battery, and requests
 * to connect. Each puts its words and one or two presses into the same frame, and keeps no state.
 * Whoever shows them decides when, and hands over the time to reckon with.
 */
import { stampOf } from '@/backend/models/time';
import { systemScreens } from '@/platform/device/systemScreens';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { describePresence } from '../presenceWords';
import { HomeNote } from './kit/HomeNote';
import { opens } from './kit/opens';

type NoUpdatesProps = { since: string; now: number; onRefresh: () => void; onFix: () => void };

/** Nobody has been heard of for hours. Maybe Android has put the app to sleep. */
export function NoUpdatesNote({ since, now, onRefresh, onFix }: NoUpdatesProps) {
  return (
    <HomeNote
      kicker="No new updates"
      title={`No updates since ${stampOf(since, now)}.`}
      action={{ label: 'Refresh', onPress: onRefresh }}
      second={{
        label: 'Fix battery settings',
        // Runs the caller's part first, then asks for the system's battery page. Where that page
        // can't be opened, the app's own settings open instead, so the press still leads
        // somewhere.
        onPress: () => {
          onFix();
          systemScreens
            .open({ action: 'android.settings.IGNORE_BATTERY_OPTIMIZATION_SETTINGS' })
            .catch(() => systemScreens.openAppSettings());
        },
      }}
    />
  );
}

type LowBatteryProps = { member: LedgerEntry; roomId: string; now: number };

/**
 * The battery level goes into the title as it is, so the member has to be one whose level is
 * known.
 */
export function LowBatteryNote({ member, roomId, now }: LowBatteryProps) {
  return (
    <HomeNote
      kicker={`${member.displayName}'s battery is low`}
      title={`Battery ${member.batteryPct}% · ${describePresence(member, now)}`}
      action={{
        label: 'Send a check-in',
        onPress: opens({ pathname: '/flare', params: { room: roomId, to: member.memberId } }),
      }}
      second={{ label: 'Open chats', onPress: opens('/signals') }}
    />
  );
}

/** Others have asked to connect. */
export function ConnectionNote({ count }: { count: number }) {
  // One request reads as someone, two or more as a number of people.
  return (
    <HomeNote
      kicker="Want to connect"
      title={count === 1 ? 'Someone wants to connect' : `${count} people want to connect`}
      action={{ label: 'See', onPress: opens('/people') }}
    />
  );
}
