/*
 * Runs hand-built WebRTC statistics through routeSummary and routeLine together and compares the
 * finished log line, so a change in either the choice of the pair or the wording shows here.
 */
import { expect, it } from 'vitest';
import { routeLine, routeSummary } from './linkRoute';

const candidate = (id: string, candidateType: string, relayProtocol?: string) => ({ id, candidateType, relayProtocol });
const pair = (id: string, fields: object) => ({
  id,
  type: 'candidate-pair',
  localCandidateId: 'mine',
  remoteCandidateId: 'theirs',
  ...fields,
});
const theirs = candidate('theirs', 'srflx');

// In the first row the transport's selectedCandidatePairId wins over another pair that is
// nominated and succeeded. 0.0841 s becomes 84 ms, and the jitter is the audio entry's 3 ms, not
// the 1000 ms of the video entry before it.
it.each<[string, { id: string }[], string]>([
  [
    'over a relay',
    [
      { id: 't', type: 'transport', selectedCandidatePairId: 'chosen' } as { id: string },
      pair('other', { state: 'succeeded', nominated: true, localCandidateId: 'theirs' }),
      pair('chosen', { currentRoundTripTime: 0.0841 }),
      candidate('mine', 'relay', 'TLS'),
      theirs,
      { id: 'v', type: 'inbound-rtp', kind: 'video', jitter: 1 } as { id: string },
      { id: 'a', type: 'inbound-rtp', mediaType: 'audio', jitter: 0.003 } as { id: string },
    ],
    'call route: relay/tls · rtt 84 ms · jitter 3 ms · direct video',
  ],
  [
    'through a router, told by a nominated pair',
    [pair('pair', { state: 'succeeded', nominated: true }), candidate('mine', 'host'), theirs],
    'call route: srflx · rtt unknown · jitter unknown · direct video',
  ],
  [
    'by nothing known',
    [candidate('mine', 'relay')],
    'call route: unknown · rtt unknown · jitter unknown · direct video',
  ],
])('words a way %s', (_, entries, line) => {
  // The null entry goes into every row, so the summary has to get through a report that isn't an
  // object.
  const statistics = new Map<string, unknown>([...entries.map((entry) => [entry.id, entry] as const), ['odd', null]]);
  expect(routeLine(routeSummary(statistics), 'direct', 'video')).toBe(line);
});
