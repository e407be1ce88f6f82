import { useLocalSearchParams } from 'expo-router';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { ScheduleCall } from './plans/ScheduleCall';
import { EndedExit, Group, Live } from './screens/Live';
import { Ringing } from './screens/Ringing';

/** All screens of a call, and the sheet that plans one. Which layout a running call has is up to the call. */
export function CallScreen() {
  const { view } = useLocalSearchParams<{ view?: string }>();
  if (view === 'schedule') return <ScheduleCall />;
  return (
    <ThemeProvider force="dark">
      <Dev2Scope>
        <InCall view={view} />
      </Dev2Scope>
    </ThemeProvider>
  );
}

function InCall({ view }: { view: string | undefined }) {
  if (view === 'ringing') return <Ringing />;
  if (view === 'group') return <Group />;
  return view === 'ended' ? <EndedExit /> : <Live />;
}
