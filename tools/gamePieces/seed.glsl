#version 300 es
precision highp float;
// One seed of the Ayo board, seen from above: a grey-green nut with a seam, worn smooth.
uniform vec2 size;
uniform vec2 corner;
uniform float seed; // 0 to 7: outline, shade and marks are its own
out vec4 painted;

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
float noise(vec2 p) {
  vec2 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + vec2(1, 1)), f.x), f.y);
}

float outline(float angle) {
  return 0.92 + 0.04 * sin(2.0 * angle + seed * 1.7) + 0.022 * sin(3.0 * angle + seed * 2.9) + 0.008 * sin(5.0 * angle + seed);
}

/** How high the seed is above the board, in its own half-widths. */
float height(vec2 p) {
  float r = length(p) / outline(atan(p.y, p.x));
  return sqrt(max(0.0, 1.0 - r * r)) * 0.78;
}

vec4 look(vec2 at) {
  vec2 p = (at / size * 2.0 - 1.0) * 1.45 + vec2(0.0, -0.06);
  float r = length(p) / outline(atan(p.y, p.x));
  vec3 light = normalize(vec3(-0.45, 0.6, 0.85));
  vec2 under = p - vec2(0.16, -0.2);
  float shadow = 0.55 * smoothstep(1.22, 0.62, length(under) / outline(atan(under.y, under.x)));
  if (r >= 1.0) return vec4(0.0, 0.0, 0.0, shadow);

  float e = 0.02;
  vec2 slope = vec2(height(p + vec2(e, 0)) - height(p - vec2(e, 0)), height(p + vec2(0, e)) - height(p - vec2(0, e))) / (2.0 * e);
  vec3 n = normalize(vec3(-slope, 1.0));
  float turn = seed * 0.9;
  vec2 q = mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * p;
  float speckle = noise(q * 9.0 + seed * 11.0) * 0.6 + noise(q * 23.0) * 0.4;
  vec3 shell = mix(vec3(0.60, 0.62, 0.50), vec3(0.80, 0.76, 0.62), fract(seed * 0.37 + 0.1));
  shell = mix(shell, vec3(0.46, 0.42, 0.30), 0.55 * smoothstep(0.45, 0.85, speckle));
  shell *= 1.0 - 0.35 * smoothstep(0.05, 0.0, abs(q.y - 0.12 * sin(q.x * 2.0 + seed))) * smoothstep(0.95, 0.5, r); // the seam
  float lit = max(dot(n, light), 0.0);
  vec3 colour = shell * (0.30 + 0.86 * lit) + 0.42 * pow(max(dot(reflect(-light, n), vec3(0, 0, 1)), 0.0), 26.0);
  float edge = smoothstep(1.0, 0.96, r);
  return vec4(pow(clamp(colour, 0.0, 1.0), vec3(0.9)) * edge, max(edge, shadow));
}

void main() {
  vec4 sum = vec4(0.0);
  for (int y = 0; y < 3; y++)
    for (int x = 0; x < 3; x++) sum += look(gl_FragCoord.xy - corner + (vec2(float(x), float(y)) - 1.0) / 3.0);
  painted = sum / 9.0;
}
