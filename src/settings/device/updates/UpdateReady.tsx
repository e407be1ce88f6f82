/*
 * Shows the note about a waiting update and restarts the app on request. It follows the call
 * stores, so the button goes when a call begins and returns when it is over. A restart that fails
 * replaces the title and takes the button away.
 */
import { usePathname } from 'expo-router';
import { useState } from 'react';
import { useCalls } from '@/calls/CallContext';
import { HomeNote } from '@/presence/home/kit/HomeNote';
import { useStore } from '@/store';
import { restartApp } from './restartApp';
import { callInTheWay, updateNote } from './updatePolicy';

const FAILED = "It didn't restart. Close the app and open it again.";

export function UpdateReady() {
  const calls = useCalls();
  const path = usePathname();
  const [hasFailed, setFailed] = useState(false);
  const [incoming, answering] = [useStore(calls.incoming), useStore(calls.answering)];
  // Pending is fixed to true because `UpdateNote` loads this only while an update is waiting.
  const note = updateNote(true, callInTheWay(useStore(calls.state), incoming !== null, answering !== null));
  if (!note) return null;
  const { kicker, title, action } = note;
  if (hasFailed) return <HomeNote kicker={kicker} title={FAILED} />;
  const restart = async () => setFailed(!(await restartApp(path)));
  return (
    <HomeNote
      kicker={kicker}
      title={title}
      action={action ? { label: action, onPress: () => void restart() } : undefined}
    />
  );
}
