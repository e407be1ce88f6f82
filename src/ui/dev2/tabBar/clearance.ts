import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { size } from '@/design/tokens/dev2Scales';

/** What stays free under the bar where the screen's edge asks for less, and above its highest point. */
const FOOT = 20;
export const ABOVE = { label: 10, pill: 24 };

const BAR = Math.max(ABOVE.label + size.tabCentreLift + size.tabBar, ABOVE.pill + size.pillBar);

/** The space under the bar, by the safe area's inset. */
export const tabBarFoot = (inset: number) => Math.max(FOOT, inset);

/** How far the safe area lifts the bar above its usual place. */
const tabBarLift = (inset: number) => tabBarFoot(inset) - FOOT;

/** What the bar covers of a screen without a safe area. */
export const TAB_BAR_CLEARANCE = BAR + FOOT;

export const useTabBarLift = () => tabBarLift(useSafeAreaInsets().bottom);

/** What a tab's content keeps free at its end, for the bar lies over it. */
export const useTabBarClearance = () => TAB_BAR_CLEARANCE + useTabBarLift();
