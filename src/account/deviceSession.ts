/*
 * Turns loose backend rows into device records and puts them into words for the list and for
 * screen readers. Rows pass through toDeviceSession, which replaces what it can't use with null or
 * a default, and then through sortDevices; the label functions work on the records that result.
 * Another group goes the opposite way and shapes what this phone reports of itself: model, variant
 * and version.
 */
import { textOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';
import { counted } from '@/counted';
import { monthName } from '@/dayKey';

type AppVariant = 'production' | 'development';

/** One phone that is signed in to the account. */
export type DeviceSession = {
  sessionId: string;
  /**
   * Null when the row gives no model; deviceTitle then supplies the wording.
   */
  model: string | null;
  /**
   * Null for a variant this build doesn't know, which leaves the phone without a build line.
   */
  variant: AppVariant | null;
  appVersion: string | null;
  signedInAt: string;
  lastActiveAt: string | null;
  /** The session of this phone. */
  isCurrent: boolean;
};

const VARIANTS: Record<AppVariant, string> = { production: 'Velmora', development: 'Velmora Dev' };

/** Null for a row that names no session. */
export function toDeviceSession(row: Record<string, unknown>): DeviceSession | null {
  const sessionId = textOf(row.session_id);
  if (!sessionId) return null;
  return {
    sessionId,
    model: textOf(row.model),
    variant: row.variant === 'production' || row.variant === 'development' ? row.variant : null,
    appVersion: textOf(row.app_version),
    signedInAt: textOf(row.signed_in_at) ?? '',
    lastActiveAt: textOf(row.last_active_at),
    isCurrent: row.is_current === true,
  };
}

/** This phone first, then by when each was last active. */
export function sortDevices(devices: readonly DeviceSession[]): DeviceSession[] {
  // A missing time, or one that comes out as NaN, is falsy and ranks as -Infinity, after every
  // phone with a usable time.
  const rank = ({ isCurrent, lastActiveAt }: DeviceSession) =>
    isCurrent ? Infinity : (lastActiveAt && timeOf(lastActiveAt)) || -Infinity;
  // Two phones without a time subtract to NaN, which becomes 0, so they keep their order. The copy
  // leaves the caller's array as it was.
  return [...devices].sort((a, b) => rank(b) - rank(a) || 0);
}

/**
 * Blank text becomes null, so callers can fall back with ?? or a plain test.
 */
const clean = (text: string | null | undefined) => text?.replace(/\s+/g, ' ').trim() || null;
const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** What the backend is told of this phone's make. */
export function modelLabel(manufacturer: string | null, name: string | null, platform = 'android'): string {
  const [maker, model] = [clean(manufacturer), clean(name)];
  // Cut after joining, so the 80 characters include the maker.
  return labelOf(maker, model, platform).slice(0, 80);
}

function labelOf(maker: string | null, model: string | null, platform: string): string {
  if (!model) return maker ? `${capital(maker)} phone` : platform === 'ios' ? 'iPhone' : 'Android phone';
  // The maker isn't repeated when the model begins with it in any case: 'Google' with 'google
  // Pixel 7' stays 'google Pixel 7', while 'samsung' with 'SM-A515F' becomes 'Samsung SM-A515F'.
  return !maker || model.toLowerCase().startsWith(maker.toLowerCase()) ? model : `${capital(maker)} ${model}`;
}

/**
 * The word 'unknown' is matched by buildLine, which then shows the name alone. Change both
 * together.
 */
export const versionLabel = (version: string | null | undefined): string => (clean(version) ?? 'unknown').slice(0, 32);

/**
 * Anything but 'production' is reported as development, whereas toDeviceSession reads an
 * unfamiliar variant as null.
 */
export const variantOf = (variant: unknown): AppVariant => (variant === 'production' ? variant : 'development');

export const deviceTitle = ({ model }: DeviceSession): string => model ?? 'A phone with no name yet';

const variantName = (variant: AppVariant | null): string | null => variant && VARIANTS[variant];

/** Which build of the app the phone has, as in "Velmora 1.2.0". */
export function buildLine({ variant, appVersion }: DeviceSession): string | null {
  const name = variantName(variant);
  return name && appVersion && appVersion !== 'unknown' ? `${name} ${appVersion}` : name;
}

export const activeLine = (device: DeviceSession, now?: Date): string =>
  device.isCurrent ? 'Active now' : `Active ${ago(device.lastActiveAt, now)}`;

/** A phone in the words of a screen reader. */
export function deviceA11y(device: DeviceSession, now?: Date): string {
  const last = device.isCurrent ? 'this phone' : `active ${ago(device.lastActiveAt, now)}`;
  return [deviceTitle(device), buildLine(device), last].filter(Boolean).join(', ');
}

/** How long ago, as in "3 hours ago", "yesterday" or "on 7 Mar". */
export function ago(time: string | null, now = new Date()): string {
  const then = new Date(timeOf(time));
  const minutes = Math.floor((now.getTime() - then.getTime()) / 60_000);
  // Must come before the comparisons: NaN fails them all and would end up as a date made of NaN.
  if (Number.isNaN(minutes)) return 'at a time not known';
  // Covers times in the future too, where the minutes are negative.
  if (minutes < 1) return 'now';
  if (minutes < 60) return `${counted(minutes, 'minute')} ago`;
  const hours = Math.floor(minutes / 60);
  if (hours < 24) return `${counted(hours, 'hour')} ago`;
  // Counts full 24-hour spans, not calendar days: 25 hours is 'yesterday', but 23 hours stays '23
  // hours ago' even across midnight.
  const days = Math.floor(hours / 24);
  if (days < 7) return days === 1 ? 'yesterday' : `${days} days ago`;
  const year = then.getFullYear() === now.getFullYear() ? '' : ` ${then.getFullYear()}`;
  // getMonth counts from 0 and monthName is given 1 to 12.
  return `on ${then.getDate()} ${monthName(then.getMonth() + 1).slice(0, 3)}${year}`;
}
