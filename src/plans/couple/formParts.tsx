import { type ReactNode, useReducer, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { report } from '@/backend/client/report';
import { useFailure } from '@/backend/client/useFailure';
import { PickPill, RoomError, useCouplesInk } from '@/couples/kit';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { useNow } from '../useNow';

type Problem = 'day-passed' | 'time-passed' | null;

const PROBLEMS = {
  'day-passed': 'That day has passed. Choose today or a later day.',
  'time-passed': 'That time has passed. Choose a later one.',
};

/** What is wrong with the chosen time as the form is drawn, and `isFine`, which asks once more as it is sent. */
export function useProblem(problemAt: (now: Date) => Problem) {
  const problem = problemAt(useNow());
  const [, draw] = useReducer((count: number) => count + 1, 0);
  function isFine(): boolean {
    if (problemAt(new Date()) === null) return true;
    draw();
    return false;
  }
  return { problem, isFine };
}

type StatusProps = { problem: Problem; children: ReactNode };

/** What the form is about to do, or what is wrong with the day or the time. */
export function FormStatus({ problem, children }: StatusProps) {
  const { body } = useDev2();
  const { leave } = useCouplesInk();
  return (
    <DText s="body.sm" color={problem ? leave : body} aria-live="polite">
      {problem ? PROBLEMS[problem] : children}
    </DText>
  );
}

type PillsProps<Key extends string> = {
  kinds: readonly { key: Key; label: string }[];
  value: Key;
  onChange: (key: Key) => void;
};

export function KindPills<Key extends string>({ kinds, value, onChange }: PillsProps<Key>) {
  return (
    <View style={styles.pills}>
      {kinds.map(({ key, label }) => (
        <PickPill key={key} label={label} picked={key === value} onPress={() => onChange(key)} />
      ))}
    </View>
  );
}

type TimeProps = { on: boolean; onChange: (on: boolean) => void };

export function AddTimePill({ on, onChange }: TimeProps) {
  return (
    <View style={styles.pills}>
      <PickPill label="Add a time" picked={on} onPress={() => onChange(!on)} />
    </View>
  );
}

/** Sends a form. It keeps what was entered when that fails. */
export function useSending() {
  const [busy, setBusy] = useState(false);
  const [error, setError] = useFailure();
  async function send(where: string, work: () => Promise<void>, sentenceFor: (error: unknown) => string) {
    setBusy(true);
    setError(null);
    try {
      await work();
    } catch (failure) {
      report(failure, where);
      setError(sentenceFor(failure));
      setBusy(false);
    }
  }
  return { busy, error: error && <RoomError>{error}</RoomError>, send };
}

const styles = StyleSheet.create({ pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
