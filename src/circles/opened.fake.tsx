/*
 * Sets the given parameters on the current route once after mounting, and shows its children only
 * when the route reads back each one unchanged.
 */
import { useLocalSearchParams, useNavigation } from 'expo-router';
import { type ReactNode, useEffect } from 'react';

/** A screen whose address holds these parameters. */
export function Opened({ by, children }: { by: Record<string, string>; children: ReactNode }) {
  const held = useLocalSearchParams();
  const { setParams } = useNavigation<{ setParams(params: object): void }>();
  useEffect(() => setParams(by), []);
  return Object.entries(by).every(([name, value]) => held[name] === value) && children;
}
