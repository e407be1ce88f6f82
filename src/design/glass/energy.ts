import { loopTime } from './loopTime';

export const ENERGY = {
  /** Seconds in a loop. */
  period: 10,
  /** Threads of light. */
  strands: 12,
  /** How far a thread wanders from its lane, as a share of the rim's radius. */
  stray: 0.11,
  /** Half the width of a thread, in dp. */
  strand: 0.45,
  /** The rim's radius as a share of the circle's. */
  rim: 0.84,
  gain: 1,
  smoke: 0.22,
  /** How far the halo reaches, as a share of the circle's radius. */
  bloom: 0.2,
  halo: 0.32,
  /** How far the light may reach beyond the circle, as a share of its diameter. */
  spill: 0.3,
  /** The moment that shows while nothing moves, in seconds. */
  stillTime: 2.4,
};

/** The rim's time some ms later. */
export function energyTime(t: number, dtMs: number): number {
  'worklet';
  return loopTime(t, dtMs, ENERGY.period);
}

/** Every part of it turns a whole number of times in a loop, so that the loop closes without a jump. */
export const ENERGY_SKSL = `
uniform float2 res;
uniform float radius;
uniform float rimAt;
uniform float stray;
uniform float strand;
uniform float gain;
uniform float smoke;
uniform float bloom;
uniform float haloGain;
uniform float time;
uniform float period;
uniform float3 tint;
uniform float3 core;

const float TAU = 6.28318531;

float chance(float n) {
  return fract(sin(127.1 * n) * 43758.5453);
}

half4 main(float2 p) {
  float2 v = p - res / 2.0;
  float r = length(v);
  float a = atan(v.y, v.x);
  float turn = TAU * time / period;
  float rim = radius * rimAt;

  float lines = 0.0;
  float glow = 0.0;
  for (int i = 0; i < ${ENERGY.strands}; i++) {
    float k = float(i);
    float wander = 0.50 * sin(2.0 * a + turn + TAU * chance(k + 1.0))
      + 0.32 * sin(3.0 * a - 2.0 * turn + TAU * chance(k + 2.0))
      + 0.20 * sin(5.0 * a + 2.0 * turn + TAU * chance(k + 3.0))
      + 0.12 * sin(8.0 * a - 3.0 * turn + TAU * chance(k + 4.0));
    float lane = rim * (1.0 + 0.16 * (chance(k + 7.0) - 0.5) + stray * wander);
    float off = (r - lane) / strand;
    float way = chance(k + 5.0) > 0.5 ? 1.0 : -1.0;
    float bright = 0.5 + 0.5 * sin(a + way * turn + TAU * chance(k + 6.0));
    bright = 0.12 + 0.88 * bright * bright * bright;
    lines += exp(-0.5 * off * off) * bright;
    glow += exp(-0.8 * abs(off)) * bright;
  }

  float2 q = v / rim;
  float2 t = float2(q.x * cos(turn) + q.y * sin(turn), q.y * cos(turn) - q.x * sin(turn));
  float wisps = sin(5.0 * t.x + 3.0 * sin(4.0 * t.y + turn)) * sin(4.0 * t.y - 2.0 * sin(3.0 * t.x - turn));
  wisps = smoothstep(0.45, 1.0, wisps) * smoothstep(0.15, 0.95, length(q)) * (1.0 - smoothstep(0.95 * rim, 1.05 * rim, r));

  float disk = 1.0 - smoothstep(rim, 1.1 * rim, r);

  float beyond = max(0.0, r - rim);
  float room = res.x / 2.0 - rim;
  float halo = exp(-beyond / (bloom * radius)) * haloGain
    * (1.0 - smoothstep(0.45 * room, 0.95 * room, beyond)) * smoothstep(0.9 * rim, 1.05 * rim, r);

  float3 light = tint * (0.5 * gain * lines + 0.05 * gain * glow + smoke * wisps + halo);
  light += 0.8 * clamp(lines - 1.2, 0.0, 1.0);
  float3 colour = 0.3 * core * disk + light;
  float alpha = clamp(max(disk, max(colour.r, max(colour.g, colour.b))), 0.0, 1.0);
  return half4(min(colour, alpha), alpha);
}
`;
