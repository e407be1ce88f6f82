import { sitePage } from '@/account/site';
import { config } from '@/platform/device/config';
import { codeLinkedIn } from '../scannedCode';

export const SHORTEST_CODE = 6;
const LONGEST_CODE = 12;

/** What there is of a personal code in a text, however it was written down. */
export const personalCodeOf = (text: string): string =>
  (codeLinkedIn(text, config.siteOrigin) ?? text)
    .replace(/[^a-z\d]/gi, '')
    .slice(0, LONGEST_CODE)
    .toUpperCase();

/** The page that leads whoever opens it into the app, to ask the owner of the code to connect. */
export const connectLink = (code: string): string => sitePage(`/c/${code}`);
