import { useState } from 'react';
import { createIds } from '@/backend/data/storeOnce';
import { addToGoal, type Goal } from '../data/goals';

/** Adds to goals with one press. What shows there already isn't taken for a try that failed. */
export function useAdding() {
  const [withId] = useState(createIds);
  return ({ id: goalId, parts }: Goal, amount: number): Promise<void> =>
    withId(
      `${goalId} ${amount}`,
      (id) => addToGoal(goalId, amount, '', id),
      (id) => parts.some((part) => part.id === id),
    );
}
