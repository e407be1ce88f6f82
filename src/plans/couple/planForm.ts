import { fieldsIn, numberOf, oneOf } from '@/backend/models/fields';
import { PLAN_KINDS } from './planKinds';

const KINDS = ['call' as const, ...PLAN_KINDS.map(({ key }) => key)];
const MEDIA = ['video', 'audio'] as const;

/** What somebody has entered of a plan. The time counts when it has one, as each call does. */
export type PlanForm = {
  kind: (typeof KINDS)[number];
  name: string;
  medium: (typeof MEDIA)[number];
  hasTime: boolean;
  hour: number;
  minute: number;
};

/** Reads a form as it was kept for later. What is missing is as in a new one. */
export function planFormIn(draft: string): PlanForm {
  const { kind, name, medium, hasTime, hour, minute } = fieldsIn(draft);
  return {
    kind: oneOf(KINDS, kind) ?? 'date',
    name: typeof name === 'string' ? name : '',
    medium: oneOf(MEDIA, medium) ?? 'video',
    hasTime: hasTime === true,
    hour: numberOf(hour) ?? 20,
    minute: numberOf(minute) ?? 0,
  };
}
