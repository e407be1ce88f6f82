import type { CallPlan } from './callPlan';

/** The room's call plan with that id. There are none until the app can plan calls. */
export async function planById(_roomId: string, _planId: string): Promise<CallPlan | null> {
  return null;
}
