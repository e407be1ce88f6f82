/*
 * Writes the shader that draws a ring, a hexagon or a rectangle as a wavering line of coloured
 * light. For a pixel it takes the distance from the outline, less the wobble, and from that come
 * the three bands and the glow outside them; the angle around the middle steers the colours, the
 * twist and the highlight. Alpha is the brightest channel, so black is transparent. The outline
 * and the wobble have twins in `outlineDistance` and `wobbleAt`, and both sides have to change
 * together.
 */
import { WOBBLE_TERMS } from './prism';

/**
 * The first term becomes `0.55 * sin(2.0 * a + 1.0 * turn + 0.7)`, which reads the `a` and `turn`
 * that `main` declares before it. The factors of both have to be whole, or the line breaks where
 * the angle wraps and jumps where the loop ends. `toFixed` rounds, so a finer value in
 * `WOBBLE_TERMS` would part the shader from `wobbleAt`.
 */
const wobble = WOBBLE_TERMS.map(
  ([high, a, t, from]) => `${high.toFixed(2)} * sin(${a.toFixed(1)} * a + ${t.toFixed(1)} * turn + ${from.toFixed(1)})`,
);

/** Three bands of red, green and blue light, set slightly apart along a wavering outline. */
export const LIQUID_SKSL = `
uniform float2 res;
uniform float shape;
uniform float2 halfSize;
uniform float corner;
uniform float thick;
uniform float wob;
uniform float glow;
uniform float twistAmt;
uniform float time;
uniform float period;
uniform float hlCentre;
uniform float hlSwing;
uniform float3 warm;
uniform float3 cool;
uniform float3 rose;
uniform float3 spec;
uniform float4 tint;

float toSegment(float2 q, float2 from, float2 to) {
  float2 e = to - from;
  float t = clamp(dot(q - from, e) / dot(e, e), 0.0, 1.0);
  return length(q - from - t * e);
}

float outline(float2 v) {
  if (shape < 0.5) {
    return length(v) - halfSize.x;
  }
  float2 q = abs(v);
  if (shape < 1.5) {
    float2 side = float2(halfSize.x, halfSize.y / 2.0);
    float d = min(toSegment(q, float2(0.0, halfSize.y), side), toSegment(q, side, float2(halfSize.x, 0.0)));
    bool inside = q.x <= halfSize.x && halfSize.x * (q.y - halfSize.y) + side.y * q.x <= 0.0;
    return inside ? -d : d;
  }
  q -= halfSize - corner;
  return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - corner;
}

float band(float x, float w) {
  return 1.0 - smoothstep(w - 0.5, w + 0.5, abs(x));
}

half4 main(float2 p) {
  float2 v = p - res / 2.0;
  float a = atan(v.y, v.x);
  float turn = 6.28318531 * time / period;
  float d = outline(v) - wob * (${wobble.join('\n    + ')});

  float w = max(0.6, 0.5 * thick * (0.8 + 0.3 * sin(3.0 * a - turn + 0.4)));
  float apart = 0.28 * thick;
  float3 bands = float3(band(d - apart, w), band(d, w), band(d + apart, w));

  float3 prism = mix(warm, cool, 0.5 + 0.5 * cos(a + turn + 2.4));
  prism = mix(prism, rose, 0.25 * (0.5 + 0.5 * sin(2.0 * a - turn)));
  prism = mix(prism, tint.rgb, tint.a);
  float twist = 1.0 - twistAmt * 0.65 * (1.0 - smoothstep(-0.3, 0.7, sin(4.0 * a + 2.0 * turn + 1.3)));
  float3 ring = (1.2 * prism + 0.15) * bands * twist;

  float centre = hlCentre - hlSwing * cos(turn);
  float shine = pow(max(cos(a - centre), 0.0), 8.0) * (0.55 + 0.45 * (0.5 - 0.5 * cos(turn)));
  ring += spec * shine * band(d, 1.2 * w) * 1.4;

  float beyond = max(d - w, 0.0);
  float2 room = res / 2.0 - abs(v);
  float g = d < 0.0 ? 0.0 : exp(-beyond / glow) * smoothstep(0.0, glow, min(room.x, room.y));
  float3 colour = min(ring + (0.32 * prism + 0.55 * spec * shine) * g, 1.0);
  return half4(colour, max(colour.r, max(colour.g, colour.b)));
}
`;
