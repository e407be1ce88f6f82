import type { Point } from '@/rooms/ledger/motion';
import { config } from '@/platform/device/config';

const placeOf = ({ lat, lng }: Point): string => `${lat.toFixed(6)},${lng.toFixed(6)}`;

const embedded = (query: string, zoom: number) => `${config.mapsOrigin}/maps?q=${query}&z=${zoom}&output=embed`;
const searched = (query: string) => `${config.mapsOrigin}/maps/search/?api=1&query=${query}`;

/** A map of the point, to be shown inside the app. */
export const exactEmbedUrl = (point: Point): string => embedded(placeOf(point), 17);

/** The point in the maps service, to be opened outside. */
export const mapsUrl = (point: Point): string => searched(placeOf(point));

/** The same two for a place by its name. */
export const mapsEmbedUrl = (query: string): string => embedded(encodeURIComponent(query), 13);
export const mapsSearchUrl = (query: string): string => searched(encodeURIComponent(query));

/** Whether a page belongs to the service's maps, which it also has under hosts for the web and for maps alone. */
export function isMapPage(address: string): boolean {
  const host = config.mapsOrigin.replace(/^https?:\/\/(www\.)?/i, '');
  const pages = ['', 'www.', 'maps.'].map((form) => `https://${form}${host}/maps`);
  const asked = address.toLowerCase();
  return asked === 'about:blank' || pages.some((page) => asked.startsWith(page));
}
