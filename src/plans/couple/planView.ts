export type PlanView = 'calendar' | 'lists';

/** How an address asks for the plans to be shown. */
export const planViewOf = (param: string | undefined): PlanView => (param === 'lists' ? 'lists' : 'calendar');
