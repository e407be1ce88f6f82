import { brand } from '@/design/brand/brand';
import { config } from '@/platform/device/config';

/** The host of the product's web site, as in "velmora.example". */
export const SITE = brand.site;

/** The address of a page on the web site, by its path. */
export const sitePage = (path: `/${string}`): string => config.siteOrigin + path;

export const PRIVACY_URL = sitePage('/privacy');
export const TERMS_URL = sitePage('/terms');
export const CAPTCHA_PAGE = sitePage('/turnstile');
