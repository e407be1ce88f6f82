/**
 * What the shaders of glass share: noise from 0 to 1, and distances from the outline of a box with round corners,
 * negative inside. Points of the distances count from the middle of the box. The corners of `cornerBox` are bottom
 * right, top right, bottom left, top left. It goes after the uniforms.
 */
export const GLASS_NOISE = `
float hash(float2 p) {
  float2 f = fract(p * float2(123.34, 456.21));
  f += dot(f, f + 45.32);
  return fract(f.x * f.y);
}

float vnoise(float2 p) {
  float2 i = floor(p);
  float2 f = fract(p);
  float2 w = f * f * (3.0 - 2.0 * f);
  float near = mix(hash(i), hash(i + float2(1.0, 0.0)), w.x);
  float far = mix(hash(i + float2(0.0, 1.0)), hash(i + float2(1.0, 1.0)), w.x);
  return mix(near, far, w.y);
}

float fbm(float2 p) {
  return 0.65 * vnoise(p) + 0.35 * vnoise(2.03 * p + float2(7.1, 3.7));
}

float roundedBox(float2 p, float2 b, float r) {
  float2 q = abs(p) - b + r;
  return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - r;
}

float cornerBox(float2 p, float2 b, float4 r) {
  float2 side = p.x > 0.0 ? r.xy : r.zw;
  return roundedBox(p, b, p.y > 0.0 ? side.x : side.y);
}
`;
