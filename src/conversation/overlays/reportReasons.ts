/** Why something can be reported, in the order in which it is offered. */
export const REPORT_REASONS = [
  { id: 'harassment', label: 'Harassment', note: 'Repeated, unwanted or abusive' },
  { id: 'threat', label: 'A threat', note: 'Violence, or a threat to share something' },
  { id: 'sexual', label: 'Sexual content', note: 'Unwanted, or involving someone under 18' },
  { id: 'spam', label: 'Spam or a scam', note: 'Selling, phishing or a stranger' },
  { id: 'impersonation', label: 'Impersonation', note: 'Pretending to be someone else' },
  { id: 'other', label: 'Something else', note: 'Tell us in your own words' },
] as const;

export type ReportReason = (typeof REPORT_REASONS)[number]['id'];
