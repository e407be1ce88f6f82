#version 300 es
precision highp float;
// A die of bone on a table that isn't there: only its shadow shows. The table lies at y = -1.
uniform vec2 size; // of one frame
uniform vec2 corner; // of the frame in the sheet, from below
uniform mat3 turn; // from the die to the world
uniform vec3 place; // its middle
uniform float there; // from 0 to 1, as it leaves the hand
uniform float shades; // how many steps there are from clear to black
out vec4 painted;

const float HALF = 1.0;
const float ROUND = 0.24;
const vec3 LIGHT = normalize(vec3(-0.45, 1.0, 0.35));

float cube(vec3 p) {
  vec3 q = abs(p) - (HALF - ROUND);
  return length(max(q, 0.0)) + min(max(q.x, max(q.y, q.z)), 0.0) - ROUND;
}

/** A ball that is cut out of the side `n`, at (a, b) along its edges. */
float pip(vec3 p, vec3 n, vec3 u, vec3 v, float a, float b) {
  return length(p - (n * 1.32 + u * a * 0.5 + v * b * 0.5)) - 0.40;
}

/** Opposite sides make seven. */
float pips(vec3 p) {
  const vec3 X = vec3(1, 0, 0), Y = vec3(0, 1, 0), Z = vec3(0, 0, 1);
  float d = pip(p, Y, X, Z, 0.0, 0.0);
  d = min(d, min(pip(p, -X, Y, Z, 0.0, 0.0), pip(p, Z, X, Y, 0.0, 0.0)));
  for (float s = -1.0; s <= 1.0; s += 2.0) {
    d = min(d, min(pip(p, -Y, X, Z, s, -1.0), min(pip(p, -Y, X, Z, s, 0.0), pip(p, -Y, X, Z, s, 1.0))));
    d = min(d, pip(p, X, Y, Z, s, s));
    d = min(d, min(pip(p, -X, Y, Z, s, s), pip(p, -X, Y, Z, s, -s)));
    d = min(d, pip(p, Z, X, Y, s, s));
    d = min(d, min(pip(p, -Z, X, Y, s, s), pip(p, -Z, X, Y, s, -s)));
  }
  return d;
}

/** How far the die is, and whether that point lies in a pip. */
vec2 die(vec3 world) {
  vec3 p = transpose(turn) * (world - place);
  float body = cube(p);
  if (body > 0.4) return vec2(body, 0.0);
  float holes = pips(p);
  return vec2(max(body, -holes), -holes > body - 0.004 ? 1.0 : 0.0);
}

vec3 normal(vec3 p) {
  vec2 e = vec2(0.002, 0.0);
  return normalize(vec3(
    die(p + e.xyy).x - die(p - e.xyy).x,
    die(p + e.yxy).x - die(p - e.yxy).x,
    die(p + e.yyx).x - die(p - e.yyx).x
  ));
}

/** 1 in the light, 0 behind the die. */
float lit(vec3 p) {
  float least = 1.0, t = 0.05;
  for (int i = 0; i < 24; i++) {
    float d = die(p + LIGHT * t).x;
    least = min(least, 7.0 * d / t);
    if (least < 0.01 || t > 9.0) break;
    t += clamp(d, 0.05, 0.6);
  }
  return clamp(least, 0.0, 1.0);
}

vec4 look(vec2 at) {
  vec2 uv = (at - 0.5 * size) / size.y * 7.2; // so that it lies within its box, 1 / 2.67 of the frame
  vec3 ahead = normalize(vec3(0.0, -1.0, -0.62)), right = vec3(1, 0, 0), up = cross(right, ahead);
  vec3 eye = -ahead * 14.0 + right * uv.x * 0.62 + up * uv.y * 0.62;
  vec3 ray = normalize(ahead * 14.0 + right * uv.x * 0.38 + up * uv.y * 0.38);
  float t = 8.0;
  vec2 hit = vec2(1.0);
  for (int i = 0; i < 70; i++) {
    hit = die(eye + ray * t);
    if (hit.x < 0.002 || t > 20.0) break;
    t += hit.x * 0.9;
  }
  if (t <= 20.0 && hit.x < 0.01) {
    vec3 p = eye + ray * t, n = normal(p);
    bool inPip = hit.y > 0.5;
    float sun = max(dot(n, LIGHT), 0.0) * mix(0.35, 1.0, lit(p + n * 0.02));
    vec3 body = inPip ? vec3(0.10, 0.07, 0.10) : vec3(0.97, 0.93, 0.90);
    float shine = 0.35 * pow(max(dot(reflect(ray, n), LIGHT), 0.0), 40.0) * (inPip ? 0.4 : 1.0);
    return vec4(pow(clamp(body * (0.34 + 0.2 * n.y + 0.72 * sun) + shine, 0.0, 1.0), vec3(0.9)), 1.0);
  }
  vec3 table = eye + ray * ((-1.0 - eye.y) / ray.y);
  float near = smoothstep(5.4, 2.6, length(table.xz)) * smoothstep(6.0, 1.0, place.y); // it deepens as the die falls
  vec2 edge = min(at, size - at) / size.x; // the window clips
  return vec4(0.0, 0.0, 0.0, 0.42 * (1.0 - lit(table)) * near * smoothstep(0.0, 0.09, min(edge.x, edge.y)));
}

void main() {
  vec2 at = gl_FragCoord.xy - corner;
  vec4 sum = vec4(0.0);
  for (int y = 0; y < 2; y++)
    for (int x = 0; x < 2; x++) {
      vec4 one = look(at + vec2(float(x), float(y)) * 0.5 - 0.25);
      sum += vec4(one.rgb * one.a, one.a);
    }
  painted = sum / 4.0 * there;
  float shade = round(painted.a * shades) / shades;
  painted.a = max(shade, max(painted.r, max(painted.g, painted.b))); // no colour is brighter than it is opaque
}
