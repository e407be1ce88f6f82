import { GLASS_NOISE } from './glassNoise';
import { loopTime } from './loopTime';

export const GROUND = {
  /** Seconds in a loop. */
  period: 24,
  /** How far the two glows in the corners wander, in dp. */
  drift: 70,
  /** From stripe to stripe, in dp. */
  pitch: 34,
  /** How many stripes slide by in a loop; a whole number, or the loop jumps. */
  slide: 2,
  /** The moment that shows while nothing moves, in seconds. */
  still: 6,
};

/** The ground's time some ms later. */
export function groundTick(t: number, dtMs: number): number {
  'worklet';
  return loopTime(t, Math.max(0, dtMs), GROUND.period);
}

/** The most that the ground's light multiplies a stripe's opacity by. */
export const STRIPE_LIFT = 2.4;

/**
 * The ground at a point, as it looks through a blur of that sigma. The blur costs nothing: a glow and a wave keep their
 * form when they are blurred, so each is drawn wider and weaker.
 */
const GROUND_AT = `
uniform float2 res;
uniform float time;
uniform float period;
uniform float drift;
uniform float pitch;
uniform float slide;
uniform float4 page;
uniform float4 glowA;
uniform float4 glowB;
uniform float4 stripe;
uniform float4 shade;
uniform float fade;

float glow(float2 q, float2 centre, float radius, float blurred) {
  float spread = radius * radius + 5.0 * blurred * blurred;
  float2 away = q - centre;
  return radius * radius / spread * exp(-2.5 * dot(away, away) / spread);
}

float3 groundAt(float2 q, float blurred) {
  float turn = 6.28318531 * time / period;
  float2 first = float2(140.0, 100.0) + drift * float2(cos(turn), 0.6 * sin(turn));
  float2 second = res - float2(70.0, 110.0) + drift * float2(-cos(turn + 2.1), 0.7 * sin(2.0 * turn + 1.0));
  float2 third = res * float2(0.5 + 0.35 * sin(turn + 0.7), 0.42 + 0.16 * sin(2.0 * turn));
  float one = glow(q, first, 230.0, blurred);
  float two = glow(q, second, 210.0, blurred);
  float three = glow(q, third, 170.0, blurred);

  float3 colour = mix(page.rgb, glowA.rgb, clamp(glowA.a * one, 0.0, 1.0));
  colour = mix(colour, glowB.rgb, clamp(glowB.a * two, 0.0, 1.0));
  colour = mix(colour, glowA.rgb, clamp(0.7 * glowA.a * three, 0.0, 1.0));

  float along = (q.x + q.y) * 0.70710678 / pitch - slide * time / period;
  float wave = 0.5 + 0.5 * cos(6.28318531 * along);
  float keep = exp(-19.739 * blurred * blurred / (pitch * pitch));
  float band = mix(0.5, smoothstep(0.3, 0.7, wave), keep);
  float light = clamp(one + two + 0.7 * three, 0.0, 1.0);
  colour = mix(colour, stripe.rgb, clamp(stripe.a * band * (0.6 + 1.8 * light), 0.0, 1.0));

  float low = clamp((q.y / max(res.y, 1.0) - 0.4) / 0.6, 0.0, 1.0);
  return mix(colour, shade.rgb, fade * low);
}
`;

export const GROUND_SKSL = `${GROUND_AT}
half4 main(float2 p) {
  return half4(groundAt(p, 0.0), 1.0);
}
`;

/** A pane draws the ground behind it itself, bent and blurred, with glass on top. */
export const PANE_SKSL = `${GROUND_AT}
uniform float2 origin;
uniform float2 size;
uniform float radius;
uniform float blur;
uniform float deepen;
uniform float warp;
uniform float grain;
uniform float4 tint;
uniform float tintTop;
uniform float tintBottom;
uniform float edgeHigh;
uniform float edgeLow;
uniform float sheen;
uniform float4 line;
${GLASS_NOISE}
half4 main(float2 p) {
  float d = roundedBox(p - size / 2.0, size / 2.0, radius);
  float cover = clamp(0.5 - d, 0.0, 1.0);
  if (cover <= 0.0) {
    return half4(0.0);
  }
  float2 k = p * grain;
  float2 bent = float2(fbm(k), fbm(k + float2(19.7, 5.3))) - 0.5;
  float2 u = p / max(size, 1.0);
  float down = clamp(0.94 * u.y + 0.34 * u.x - 0.14, 0.0, 1.0);
  float light = clamp(1.15 - 0.75 * (u.x + u.y), 0.0, 1.0);

  float3 colour = groundAt(origin + p + warp * bent, blur);
  colour = mix(colour, shade.rgb, deepen);
  colour = mix(colour, tint.rgb, mix(tintTop, tintBottom, down));
  colour = mix(colour, tint.rgb, sheen * light * exp(d / 5.0));
  colour = mix(colour, line.rgb, line.a * (1.0 - smoothstep(0.0, 0.6, abs(d + 0.3))));
  float edge = 1.0 - smoothstep(0.35, 0.8, abs(d + 1.1));
  colour = mix(colour, tint.rgb, edge * mix(edgeLow, edgeHigh, light * light));
  return half4(colour * cover, cover);
}
`;
