/** The screens of each task that takes several, by their names in the root stack. */
export const FLOWS = {
  startCircle: ['send', 'new/name', 'new/invite'],
  join: ['send', 'new/name', 'join', 'j/[code]', 'scan', 'join-conflict'],
  addPerson: ['people', 'scan', 'c/[code]'],
  answerRequest: ['join-request/[id]', 'invitations'],
  partner: ['partner', 'scan', 'join'],
  couples: ['couples', 'partner'],
} satisfies Record<string, readonly string[]>;

export type FlowName = keyof typeof FLOWS;
