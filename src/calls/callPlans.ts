import type { CallPlan } from './callPlan';

// There are no plans until the app can plan calls.

/** The room's call plan with that id. */
export async function planById(_roomId: string, _planId: string): Promise<CallPlan | null> {
  return null;
}

/** What was agreed on in all the user's rooms, the earliest first. */
export async function upcoming(): Promise<CallPlan[]> {
  return [];
}

export async function roomPlans(_roomId: string): Promise<CallPlan[]> {
  return [];
}
