import { LabelTabBar } from './LabelTabBar';
import type { TabBarProps } from './tabBarProps';

/** The app's tab bar. */
export function TabBar(props: TabBarProps) {
  return <LabelTabBar {...props} />;
}
