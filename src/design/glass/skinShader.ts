import { GLASS_NOISE } from './glassNoise';

export const SKIN_SKSL = `
uniform float2 size;
uniform float4 radii;
uniform float4 body;
uniform float4 tint;
uniform float tintTop;
uniform float tintBottom;
uniform float frost;
uniform float grain;
uniform float edgeHigh;
uniform float edgeLow;
uniform float sheen;
uniform float4 line;
${GLASS_NOISE}
float4 lay(float4 under, float3 colour, float strength) {
  float a = clamp(strength, 0.0, 1.0);
  return float4(colour * a, a) + under * (1.0 - a);
}

half4 main(float2 p) {
  float d = cornerBox(p - size / 2.0, size / 2.0, radii);
  float cover = clamp(0.5 - d, 0.0, 1.0);
  if (cover <= 0.0) {
    return half4(0.0);
  }
  float2 u = p / max(size, 1.0);
  float down = clamp(0.94 * u.y + 0.34 * u.x - 0.14, 0.0, 1.0);
  float light = clamp(1.15 - 0.75 * (u.x + u.y), 0.0, 1.0);

  float4 glass = lay(float4(0.0), body.rgb, body.a);
  glass = lay(glass, tint.rgb, mix(tintTop, tintBottom, down) + 2.0 * frost * (fbm(p * grain) - 0.5));
  glass = lay(glass, tint.rgb, sheen * light * exp(d / 5.0));
  glass = lay(glass, line.rgb, line.a * (1.0 - smoothstep(0.0, 0.6, abs(d + 0.3))));
  float edge = 1.0 - smoothstep(0.35, 0.8, abs(d + 1.1));
  glass = lay(glass, tint.rgb, edge * mix(edgeLow, edgeHigh, light * light));
  return half4(glass * cover);
}
`;
