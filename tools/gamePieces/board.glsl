#version 300 es
precision highp float;
// The Ayo board: a map of how deep the wood is carved, lit by its slopes.
uniform vec2 size;
uniform vec4 board; // left, top, right, bottom
uniform vec4 pits[12]; // middle and half-axes
uniform vec4 stores[2]; // middle, width and height
out vec4 painted;

const float CORNER = 150.0;
const vec3 LIGHT = normalize(vec3(-0.45, -0.6, 0.85));

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
float noise(vec2 p) {
  vec2 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + vec2(1, 1)), f.x), f.y);
}
float clouds(vec2 p) {
  float sum = 0.0, part = 0.5;
  for (int i = 0; i < 5; i++) {
    sum += part * noise(p);
    p = p * 2.03 + 7.0;
    part *= 0.5;
  }
  return sum;
}

float box(vec2 p, vec2 halves, float corner) {
  vec2 q = abs(p) - halves + corner;
  return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - corner;
}
float outside(vec2 p) { return box(p - 0.5 * (board.xy + board.zw), 0.5 * (board.zw - board.xy), CORNER); }

/** In pixels. */
float depth(vec2 p) {
  float d = 0.0;
  for (int i = 0; i < 12; i++) {
    float r = length((p - pits[i].xy) / pits[i].zw);
    d = max(d, 62.0 * sqrt(max(0.0, 1.0 - r * r)));
  }
  for (int i = 0; i < 2; i++) {
    float inside = -box(p - stores[i].xy, stores[i].zw * 0.5, 78.0);
    d = max(d, 54.0 * sqrt(clamp(1.0 - pow(max(0.0, 1.0 - inside / 62.0), 2.0), 0.0, 1.0)));
  }
  return d + 26.0 * pow(clamp(1.0 + outside(p) / 40.0, 0.0, 1.0), 2.0); // its edge is rounded
}

void main() {
  vec2 p = vec2(gl_FragCoord.x, size.y - gl_FragCoord.y);
  const float e = 1.5;
  vec2 slope = vec2(depth(p + vec2(e, 0)) - depth(p - vec2(e, 0)), depth(p + vec2(0, e)) - depth(p - vec2(0, e)));
  vec3 n = normalize(vec3(slope, 2.2 * e));
  float d = depth(p), dark = 0.0;
  for (int i = 1; i < 28; i++) {
    float t = float(i) * 5.0;
    dark = max(dark, (d - depth(p + LIGHT.xy * t) - LIGHT.z * t * 0.62) / (6.0 + t * 0.12));
  }
  float grain = clouds(vec2(p.x * 0.035 + 3.0 * clouds(p * 0.004), p.y * 0.0032));
  float rings = 0.5 + 0.5 * sin(grain * 34.0 + p.x * 0.03);
  vec3 wood = mix(vec3(0.30, 0.145, 0.075), vec3(0.58, 0.325, 0.17), rings * 0.28 + 0.5 * clouds(p * vec2(0.5, 0.02)));
  wood *= mix(1.0, 0.82, smoothstep(0.0, 60.0, d));
  float sun = max(dot(n, LIGHT), 0.0) * (1.0 - 0.6 * clamp(dark, 0.0, 1.0));
  vec3 colour = wood * (0.42 + 0.85 * sun) + 0.16 * pow(max(dot(reflect(-LIGHT, n), vec3(0, 0, 1)), 0.0), 22.0);
  float wooden = smoothstep(1.0, -1.0, outside(p));
  float shadow = 0.5 * smoothstep(70.0, 0.0, outside(p - vec2(8.0, 26.0)));
  painted = vec4(pow(colour, vec3(0.88)) * wooden, wooden + (1.0 - wooden) * shadow);
}
