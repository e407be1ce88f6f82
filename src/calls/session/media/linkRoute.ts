/*
 * Boils a connection's statistics down to the kind of way in use, its round trip and the jitter of
 * the sound received, and words that as one log line. routeSummary settles on one candidate pair,
 * follows its two ids to the local and remote candidates and reads the route from those; routeLine
 * only formats the result. What the statistics leave out ends as 'unknown' or null, not as an
 * error.
 */
import { type Fields, fieldsOf, numberOf, oneOf } from '@/backend/models/fields';
import type { Statistics } from '@/platform/sound/webrtc.types';

/** From the longest way to the shortest. */
const KINDS = ['relay', 'prflx', 'srflx', 'host'] as const;

/** Which way a link's sound and pictures go, and how well. */
export type RouteSummary = {
  route: (typeof KINDS)[number] | 'unknown';
  relayProtocol: 'udp' | 'tcp' | 'tls' | null;
  rttMs: number | null;
  jitterMs: number | null;
};

export function routeSummary(statistics: Statistics): RouteSummary {
  const entries = new Map<unknown, Fields>();
  statistics.forEach((entry, id) => entries.set(id, fieldsOf(entry)));
  const all = [...entries.values()];
  const chosen = all.find(({ type, selectedCandidatePairId }) => type === 'transport' && selectedCandidatePairId);
  const pairs = all.filter(({ type }) => type === 'candidate-pair');
  // The transport's own word comes first. Without it the lookup finds nothing, and a nominated
  // pair that succeeded is taken, then one with the non-standard selected flag.
  const pair =
    entries.get(chosen?.selectedCandidatePairId) ??
    pairs.find(({ state, nominated }) => state === 'succeeded' && nominated) ??
    pairs.find(({ selected }) => selected);

  const local = fieldsOf(entries.get(pair?.localCandidateId));
  const remote = fieldsOf(entries.get(pair?.remoteCandidateId));
  const heard = all.find(
    ({ type, kind, mediaType }) => type === 'inbound-rtp' && (kind === 'audio' || mediaType === 'audio'),
  );
  const protocol = String(local.relayProtocol).toLowerCase();
  // KINDS is tried from relay down, so the longer way of the two ends names the route: host here
  // and srflx there gives srflx. The protocol is read only when this phone's own end is the relay.
  return {
    route: KINDS.find((kind) => local.candidateType === kind || remote.candidateType === kind) ?? 'unknown',
    relayProtocol: local.candidateType === 'relay' ? oneOf(['udp', 'tcp', 'tls'], protocol) : null,
    rttMs: millisecondsOf(pair?.currentRoundTripTime),
    jitterMs: millisecondsOf(heard?.jitter),
  };
}

function millisecondsOf(value: unknown): number | null {
  const seconds = numberOf(value);
  // Statistics count in seconds: 0.0841 becomes 84. Zero stays a valid reading; a negative one
  // counts as unknown.
  return seconds === null || seconds < 0 ? null : Math.round(seconds * 1000);
}

/** The summary as a line for the log. */
export function routeLine({ route, relayProtocol, rttMs, jitterMs }: RouteSummary, mode: string, kind: string): string {
  const time = (ms: number | null) => (ms === null ? 'unknown' : `${ms} ms`);
  const way = relayProtocol ? `${route}/${relayProtocol}` : route;
  return `call route: ${way} · rtt ${time(rttMs)} · jitter ${time(jitterMs)} · ${mode} ${kind}`;
}
