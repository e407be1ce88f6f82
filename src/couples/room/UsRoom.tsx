import { router } from 'expo-router';
import { couplesExitTab, lastTab } from '@/ui/dev2/tabBar/shellTabs';
import { CoupleLayers } from './CoupleLayers';
import { CouplesHome } from './CouplesHome';

/** The couple's home as a tab. Back leads to the tab that the user came from. */
export function UsRoom() {
  return (
    <CoupleLayers onExit={() => router.navigate(`/${couplesExitTab(lastTab())}`)}>
      <CouplesHome />
    </CoupleLayers>
  );
}
