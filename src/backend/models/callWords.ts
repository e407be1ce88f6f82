/**
 * Holds the wording for a call between two people, looked up first by how the call went and then
 * by the side the reader was on. Cancelled and busy are keys of their own although a call log
 * stores both as flags on a missed outcome, so a lookup by outcome alone would land on missed. To
 * the person called, busy and missed differ only in the extra. The satisfies check demands both
 * directions for each entry while keeping the exact keys.
 */
type Words = { sentence: string; status: string; extra: string | null };

/** What is said of a call between two people, to the caller and to the other. A completed call adds its length. */
export const CALL_WORDS = {
  completed: {
    outgoing: { sentence: 'You called <other>', status: 'You called', extra: null },
    incoming: { sentence: '<caller> called you', status: '<caller> called', extra: null },
  },
  cancelled: {
    outgoing: { sentence: 'You cancelled a call to <other>', status: 'You cancelled', extra: null },
    incoming: { sentence: '<caller> cancelled a call', status: '<caller> cancelled', extra: null },
  },
  busy: {
    outgoing: { sentence: 'You called <other>', status: 'Busy', extra: 'busy' },
    incoming: { sentence: 'You missed a call from <caller>', status: 'Missed call', extra: 'you were on another call' },
  },
  missed: {
    outgoing: { sentence: 'You called <other>', status: 'No answer', extra: 'no answer' },
    incoming: { sentence: 'You missed a call from <caller>', status: 'Missed call', extra: null },
  },
  declined: {
    outgoing: { sentence: '<other> declined your call', status: 'Declined', extra: null },
    incoming: { sentence: 'You declined a call from <caller>', status: 'You declined', extra: null },
  },
  failed: {
    outgoing: { sentence: 'You called <other>', status: "Didn't connect", extra: "didn't connect" },
    incoming: { sentence: '<caller> called you', status: "Didn't connect", extra: "didn't connect" },
  },
} satisfies Record<string, Record<'outgoing' | 'incoming', Words>>;
