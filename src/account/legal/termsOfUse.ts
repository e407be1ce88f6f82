import type { LegalSection } from './legalSection';

export const TERMS_INTRO = '…';

export const TERMS_SECTIONS: LegalSection[] = [
  { id: 'what', title: 'What Velmora is', body: ['What Velmora is.'] },
  { id: 'who', title: 'Who may use it', body: ['Who may use it.'] },
  { id: 'not', title: 'What you agree not to do', body: ['What you agree not to do.'] },
  { id: 'yours', title: 'What you share stays yours', body: ['What you share stays yours.'] },
  { id: 'leaving', title: 'Leaving', body: ['Leaving.'] },
  { id: 'paying', title: 'Paying', body: ['Paying.'] },
  { id: 'limits', title: 'What we promise, and what we don’t', body: ['What we promise, and what we don’t.'] },
  { id: 'changes', title: 'Changes to these terms', body: ['Changes to these terms.'] },
  { id: 'credits', title: 'Credits', body: ['Credits.'] },
  { id: 'law', title: 'Law and courts', body: ['Law and courts.'] },
];
