/*
 * Lays the icon modules out on sheets to look at: all six sets with no size given, then dev2 and
 * the other five separately at 44, then dev2 alone with `filled`.
 */
import { IconSheet } from '@/testing/iconSheet';
import * as room from './classic/icons';
import * as media from './classic/mediaIcons';
import * as signs from './classic/signs';
import * as dev2 from './dev2/icons';
import * as you from './dev2/settings/icons';
import * as people from './people/glyphs';

export const AtTheirSizes = () => <IconSheet sets={{ dev2, people, room, media, signs, you }} />;
export const Dev2Large = () => <IconSheet sets={{ dev2 }} size={44} />;
export const OthersLarge = () => <IconSheet sets={{ people, room, media, signs, you }} size={44} />;
export const Filled = () => <IconSheet sets={{ dev2 }} filled />;
