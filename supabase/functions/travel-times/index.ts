import { ask, asCaller, Refusal, serveJson, text } from '../_shared/serve.ts';

type Place = { lat: number; lng: number };
type Leg = { mode: string; metres: number; seconds: number };

const WAYS = { walking: 'foot', cycling: 'bike', driving: 'car' };
const RUNNING = 2.5; // metres a second

/**
 * How long the caller needs to somebody who shares an exact place. `ROUTING_URL` is the address of a routing service
 * that speaks OSRM's language, with `{way}` where foot, bike or car stands.
 */
serveJson(async (call) => {
  const service = Deno.env.get('ROUTING_URL');
  const args = { p_room: text(call.body.roomId), p_member: text(call.body.memberId) };
  const points = await ask<{ from: Place; to: Place; as_of: string }>(asCaller(call), 'travel_points', args);
  if (!service) throw new Refusal(400, 'not_set_up');
  const found = await Promise.all(Object.entries(WAYS).map(([mode, way]) => legOf(service, mode, way, points)));
  const legs = found.filter((leg) => leg !== null);
  const walk = legs.find(({ mode }) => mode === 'walking');
  if (walk) legs.push({ mode: 'running', metres: walk.metres, seconds: Math.round(walk.metres / RUNNING) });
  if (legs.length === 0) throw new Refusal(400, 'no_route');
  return { legs, asOf: points.as_of };
});

async function legOf(service: string, mode: string, way: string, { from, to }: { from: Place; to: Place }) {
  const address = `${service.replace('{way}', way)}/${from.lng},${from.lat};${to.lng},${to.lat}?overview=false`;
  const answer = await fetch(address, { signal: AbortSignal.timeout(10_000) }).catch(() => null);
  const found = (await answer?.json().catch(() => null)) as {
    routes?: { distance: number; duration: number }[];
  } | null;
  const route = found?.routes?.[0];
  return route
    ? ({ mode, metres: Math.round(route.distance), seconds: Math.round(route.duration) } satisfies Leg)
    : null;
}
