/*
 * Turns four shared shapes into line icons for the settings pages, all with the same size and
 * stroke.
 */
import { lineIcon } from '../../icon';
import * as shapes from '../../shapes';

export const IconBattery = lineIcon(shapes.battery, { size: 17, strokeWidth: 1.7 });
export const IconPin = lineIcon(shapes.pin, { size: 17, strokeWidth: 1.7 });
export const IconDevice = lineIcon(shapes.phone, { size: 17, strokeWidth: 1.7 });
export const IconBin = lineIcon(shapes.bin, { size: 17, strokeWidth: 1.7 });
