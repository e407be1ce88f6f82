import type { Device } from './device.types';

// Browsers also name the ones they descend from, so the first match is the true one.
const browsers = { Edg: 'Edge', OPR: 'Opera', Firefox: 'Firefox', Chrome: 'Chrome', Safari: 'Safari' };
const systems = {
  Android: 'Android',
  iPhone: 'iPhone',
  Windows: 'Windows',
  CrOS: 'ChromeOS',
  Mac: 'Mac',
  Linux: 'Linux',
};

/** A browser stands in for the phone under its own name, as in "Chrome on Linux". */
export const device: Device = {
  manufacturer: null,
  brand: null,
  model: `${named(browsers) ?? 'Browser'} on ${named(systems) ?? 'another system'}`,
  androidVersion: null,
  apiLevel: null,
  isPhysical: true,
  installedVersion: null,
};

function named(names: Record<string, string>): string | undefined {
  const agent = globalThis.navigator?.userAgent ?? '';
  return Object.entries(names).find(([mark]) => agent.includes(mark))?.[1];
}
