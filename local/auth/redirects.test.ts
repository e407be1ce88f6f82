/*
 * Checks `redirectFor` against one fixed project: addresses on the site or on the list come back
 * without their fragment, and the others lead to the site.
 */
import { expect, it } from 'vitest';
import { DEFAULT_SETTINGS } from '../settings';
import { redirectFor } from './redirects';

const SITE = 'https://velmora.example';
const settings = {
  ...DEFAULT_SETTINGS.auth,
  siteUrl: SITE,
  redirectUrls: ['velmora://**', 'https://*.trial.example/reset'],
};

it.each([
  [null, SITE],
  ['not an address', SITE],
  [`${SITE}/reset#x`, `${SITE}/reset`],
  ['https://velmora.example.thief.example/', SITE],
  ['https://velmora.example@thief.example/', SITE],
  ['javascript://velmora.example/%0Aalert(1)', SITE],
  ['velmora://reset/now', 'velmora://reset/now'],
  ['https://one.trial.example/reset', 'https://one.trial.example/reset'],
  ['https://one.two.trial.example/reset', SITE],
  ['https://thief.example/x.trial.example/reset', SITE],
])('%s leads to %s', (wanted, page) => {
  // No row expects the origin passed here, since it counts only when `siteUrl` is empty.
  expect(redirectFor(settings, 'http://127.0.0.1:1', wanted)).toBe(page);
});
