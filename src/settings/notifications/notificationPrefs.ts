import { listOf, numberOf, type Raw, textOf } from '@/backend/models/fields';
import { clock } from '@/clock';

/** What may notify the user, and when it stays quiet. */
export type NotificationPrefs = {
  calls: boolean;
  flares: boolean;
  batteryLow: boolean;
  moments: boolean;
  litNearby: boolean;
  lightReminders: boolean;
  quietOn: boolean;
  /** In minutes after local midnight. They may run over it. */
  quietStart: number;
  quietEnd: number;
  /** The days on which quiet hours begin, from 1 for Monday, in order. */
  quietDays: readonly number[];
  /** Check-ins still come through. */
  quietFlares: boolean;
  quietHoldFirstLight: boolean;
  /** The zone in which the times are meant. */
  tz: string;
  /** Notifications show what was written. */
  previews: boolean;
};

export const DEFAULT_PREFS: NotificationPrefs = {
  calls: true,
  flares: true,
  batteryLow: true,
  moments: true,
  litNearby: false,
  lightReminders: true,
  quietOn: false,
  quietStart: 23 * 60,
  quietEnd: 6 * 60 + 30,
  quietDays: [1, 2, 3, 4, 5],
  quietFlares: true,
  quietHoldFirstLight: false,
  tz: 'UTC',
  previews: true,
};

export function prefsOf(row: Raw<'notification_prefs'>): NotificationPrefs {
  const otherwise = DEFAULT_PREFS;
  const flag = (value: unknown, usual: boolean) => (typeof value === 'boolean' ? value : usual);
  const days = listOf(row.quiet_days).filter((day) => typeof day === 'number');
  return {
    calls: flag(row.calls, otherwise.calls),
    flares: flag(row.flares, otherwise.flares),
    batteryLow: flag(row.battery_low, otherwise.batteryLow),
    moments: flag(row.moments, otherwise.moments),
    litNearby: flag(row.lit_nearby, otherwise.litNearby),
    lightReminders: flag(row.light_reminders, otherwise.lightReminders),
    quietOn: flag(row.quiet_on, otherwise.quietOn),
    quietStart: numberOf(row.quiet_start) ?? otherwise.quietStart,
    quietEnd: numberOf(row.quiet_end) ?? otherwise.quietEnd,
    quietDays: Array.isArray(row.quiet_days) ? days.sort((a, b) => a - b) : otherwise.quietDays,
    quietFlares: flag(row.quiet_flares, otherwise.quietFlares),
    quietHoldFirstLight: flag(row.quiet_hold_first_light, otherwise.quietHoldFirstLight),
    tz: textOf(row.tz, 64) ?? otherwise.tz,
    previews: flag(row.previews, otherwise.previews),
  };
}

/** The columns of what was changed. Another device may have changed the others since they were read. */
export const rowOfPrefs = (prefs: Partial<NotificationPrefs>) => ({
  calls: prefs.calls,
  flares: prefs.flares,
  battery_low: prefs.batteryLow,
  moments: prefs.moments,
  lit_nearby: prefs.litNearby,
  light_reminders: prefs.lightReminders,
  quiet_on: prefs.quietOn,
  quiet_start: prefs.quietStart,
  quiet_end: prefs.quietEnd,
  quiet_days: prefs.quietDays && [...prefs.quietDays].sort((a, b) => a - b),
  quiet_flares: prefs.quietFlares,
  quiet_hold_first_light: prefs.quietHoldFirstLight,
  tz: prefs.tz,
  previews: prefs.previews,
});

export const DAY_MINUTES = 1440;

/** The time of day so many minutes after midnight, as in 06:30. */
export function clockOfMinutes(minutes: number): string {
  const within = ((Math.round(minutes) % DAY_MINUTES) + DAY_MINUTES) % DAY_MINUTES;
  return clock(Math.floor(within / 60), within % 60);
}

/** The days with this one added, or without it when it was among them. */
export function toggleDay(days: readonly number[], day: number): number[] {
  const kept = new Set(days);
  if (!kept.delete(day)) kept.add(day);
  return [...kept].sort((a, b) => a - b);
}
