import { useState } from 'react';
import { type Birthday, birthdayProblem, maxDay } from './birthdayRules';

/** What a sheet that chooses a birthday holds while it is open. `future` allows the next ten years. */
export function useBirthdayPick(value: Birthday | null, future = false) {
  const [today] = useState(() => new Date());
  const [month, setMonth] = useState(value?.month ?? 1);
  const [day, setDay] = useState(value?.day ?? 1);
  const [hasYear, setHasYear] = useState(Boolean(value?.year));
  const [year, setYear] = useState(value?.year ?? today.getFullYear() - 25);
  const pending: Birthday = { month, day: Math.min(day, maxDay(month)), year: hasYear ? year : null };
  return {
    pending,
    /** A sentence while it is no birthday. */
    problem: birthdayProblem(pending, today, { future }),
    year,
    lastYear: today.getFullYear() + (future ? 10 : 0),
    hasYear,
    /** A day that the month doesn't have becomes its last. */
    setMonth(next: number) {
      setMonth(next);
      setDay(Math.min(day, maxDay(next)));
    },
    setDay,
    setYear,
    setHasYear,
  };
}
