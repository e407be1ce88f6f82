import type { LegalSection } from './legalSection';

export const INTRO = '…';

export const SECTIONS: LegalSection[] = [
  { id: 'coordinate', title: 'Where you are', body: ['Where you are.'] },
  { id: 'collect', title: 'What we collect, and why', body: ['What we collect, and why.'] },
  { id: 'never', title: 'What we never collect', body: ['What we never collect.'] },
  { id: 'calls', title: 'Calls, photos and files', body: ['Calls, photos and files.'] },
  { id: 'messages', title: 'How messages are protected', body: ['How messages are protected.'] },
  { id: 'secret', title: 'The secret chat', body: ['The secret chat.'] },
  { id: 'where', title: 'Who handles data for us', body: ['Who handles data for us.'] },
  { id: 'keep', title: 'How long we keep it', body: ['How long we keep it.'] },
  { id: 'rights', title: 'What you can do', body: ['What you can do.'] },
  { id: 'ugc', title: 'What is not allowed', body: ['What is not allowed.'] },
  { id: 'owner', title: 'What we can see', body: ['What we can see.'] },
  { id: 'age', title: 'Adults only', body: ['Adults only.'] },
  { id: 'changes', title: 'Changes to this policy', body: ['Changes to this policy.'] },
];
