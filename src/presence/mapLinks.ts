import type { Point } from './motion';
import { config } from '@/platform/config';

const placeOf = ({ lat, lng }: Point): string => `${lat.toFixed(6)},${lng.toFixed(6)}`;

/** A map of the point, to be shown inside the app. */
export const exactEmbedUrl = (point: Point): string =>
  `${config.mapsOrigin}/maps?q=${placeOf(point)}&z=17&output=embed`;

/** The point in the maps service, to be opened outside. */
export const mapsUrl = (point: Point): string => `${config.mapsOrigin}/maps/search/?api=1&query=${placeOf(point)}`;
