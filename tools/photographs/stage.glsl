#version 300 es
precision highp float;
precision highp int;

uniform vec2 size;
uniform bool personOnly;
out vec4 painted;

const float FAR = 9.0;
const int NOBODY = 10; // materials from here on belong to the person

struct Light {
  vec3 sun; // where the warm light comes from
  vec3 sunColour;
  vec3 sky;
  vec3 ground;
  vec3 rim; // light from behind and above
  vec3 phone; // where the phone's light is
  vec3 phoneColour;
  vec3 screen; // where it shines
};

float hash(vec2 p) {
  vec3 q = fract(vec3(p.xyx) * 0.1031);
  q += dot(q, q.yzx + 33.33);
  return fract((q.x + q.y) * q.z);
}
vec3 hash3(vec3 p) {
  p = fract(p * vec3(0.1031, 0.1030, 0.0973));
  p += dot(p, p.yxz + 33.33);
  return fract((p.xxy + p.yxx) * p.zyx);
}
float noise(vec3 p) {
  vec3 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  float v = 0.0;
  for (int k = 0; k < 8; k++) {
    vec3 c = vec3(k & 1, (k >> 1) & 1, k >> 2);
    vec3 w = mix(1.0 - f, f, c);
    v += w.x * w.y * w.z * hash3(i + c).x;
  }
  return v;
}

float ball(vec3 p, vec3 r) {
  float k = length(p / r);
  return k * (k - 1.0) / max(length(p / (r * r)), 1e-4);
}
float limb(vec3 p, vec3 a, vec3 b, float ra, float rb) {
  vec3 pa = p - a, ba = b - a;
  float h = clamp(dot(pa, ba) / dot(ba, ba), 0.0, 1.0);
  return length(pa - ba * h) - mix(ra, rb, h);
}
float slab(vec3 p, vec3 b, float r) {
  vec3 q = abs(p) - b + r;
  return length(max(q, 0.0)) + min(max(q.x, max(q.y, q.z)), 0.0) - r;
}
float blend(float a, float b, float k) {
  float h = max(k - abs(a - b), 0.0) / k;
  return min(a, b) - h * h * k * 0.25;
}
float carve(float a, float b, float k) { return -blend(-a, b, k); }

mat3 turned(float pitch, float yaw, float roll) {
  float cp = cos(pitch), sp = sin(pitch), cy = cos(yaw), sy = sin(yaw), cr = cos(roll), sr = sin(roll);
  mat3 x = mat3(1, 0, 0, 0, cp, sp, 0, -sp, cp);
  mat3 y = mat3(cy, 0, -sy, 0, 1, 0, sy, 0, cy);
  mat3 z = mat3(cr, sr, 0, -sr, cr, 0, 0, 0, 1);
  return x * y * z;
}

void put(inout vec2 scene, float d, int material) {
  if (d < scene.x) scene = vec2(d, float(material));
}

// A head that looks at us, two high. Its eyes are lowered.
float headShape(vec3 p) {
  vec3 q = vec3(abs(p.x), p.yz);
  float d = ball(p - vec3(0, 0.24, -0.1), vec3(0.73, 0.75, 0.82));
  d = blend(d, ball(p - vec3(0, -0.28, 0.1), vec3(0.55, 0.66, 0.6)), 0.35);
  d = blend(d, ball(p - vec3(0, -0.72, 0.36), vec3(0.2, 0.17, 0.2)), 0.28); // chin
  d = blend(d, ball(q - vec3(0.33, -0.2, 0.42), vec3(0.2, 0.2, 0.2)), 0.22); // cheeks
  d = carve(d, length(q - vec3(0.29, 0.08, 0.92)) - 0.17, 0.2);
  d = blend(d, ball(q - vec3(0.275, 0.03, 0.55), vec3(0.17, 0.13, 0.15)), 0.05); // lids
  d = blend(d, limb(p, vec3(0, 0.12, 0.68), vec3(0, -0.17, 0.84), 0.055, 0.085), 0.12);
  d = blend(d, ball(q - vec3(0.075, -0.19, 0.76), vec3(0.06, 0.05, 0.07)), 0.05);
  d = blend(d, ball(p - vec3(0, -0.415, 0.655), vec3(0.16, 0.03, 0.06)), 0.05);
  d = blend(d, ball(p - vec3(0, -0.5, 0.645), vec3(0.13, 0.038, 0.06)), 0.05);
  d = blend(d, ball(q - vec3(0.73, -0.02, -0.08), vec3(0.06, 0.2, 0.13)), 0.05); // ears
  return d;
}

// How much of a brush stroke covers a place on the face. The stroke is an arc.
float stroke(vec2 p, vec2 from, vec2 to, float bow, float width) {
  float t = clamp((p.x - from.x) / (to.x - from.x), 0.0, 1.0);
  float y = mix(from.y, to.y, t) + bow * 4.0 * t * (1.0 - t);
  float thick = width * (0.35 + 0.65 * sin(3.1416 * clamp(t * 0.92 + 0.06, 0.0, 1.0)));
  float out_ = max(from.x - p.x, p.x - to.x);
  return smoothstep(thick, thick * 0.35, abs(p.y - y)) * smoothstep(0.02, -0.02, out_);
}

vec3 faceColour(vec3 p, vec3 skin, vec3 hair) {
  vec2 q = vec2(abs(p.x), p.y);
  vec3 c = skin;
  float front = smoothstep(0.2, 0.5, p.z);
  c = mix(c, skin * vec3(1.12, 0.72, 0.68), 0.45 * front * smoothstep(0.26, 0.0, length(q - vec2(0.36, -0.2))));
  c = mix(c, skin * vec3(1.1, 0.75, 0.7), 0.35 * front * smoothstep(0.16, 0.0, length(p.xy - vec2(0, -0.17))));
  vec2 lip = vec2(p.x, p.y + 0.455) / vec2(0.18, 0.085);
  c = mix(c, skin * vec3(0.95, 0.56, 0.54), 0.75 * front * smoothstep(1.0, 0.7, length(lip)));
  c = mix(c, skin * 0.25, 0.75 * front * stroke(p.xy, vec2(-0.17, -0.435), vec2(0.17, -0.435), -0.03, 0.014));
  c = mix(c, hair * 0.35, front * stroke(q, vec2(0.12, -0.02), vec2(0.44, 0.0), -0.065, 0.028)); // lashes
  c = mix(c, hair * 0.7, 0.85 * front * stroke(q, vec2(0.11, 0.25), vec2(0.47, 0.24), 0.07, 0.042)); // brows
  return c;
}

// A phone seen from behind, and the hand around it. `f` lies in the phone, which stands upright.
float phoneShape(vec3 f) { return slab(f, vec3(0.04, 0.082, 0.005), 0.006); }
float handShape(vec3 f) {
  float d = ball(f - vec3(0.016, -0.05, 0.016), vec3(0.032, 0.042, 0.016));
  for (int i = 0; i < 4; i++) {
    float y = -0.056 + 0.02 * float(i);
    d = blend(d, limb(f, vec3(0.034, y - 0.006, 0.014), vec3(-0.036, y + 0.008, 0.012), 0.0105, 0.0085), 0.006);
  }
  return d;
}

// Thin evening clouds, from 0 to 1.
float clouds(vec2 uv) {
  uv.y += 0.12 * uv.x;
  float far = 0.6 * noise(vec3(uv * vec2(3.0, 13.0), 1.0)) + 0.4 * noise(vec3(uv * vec2(7.0, 34.0), 5.0));
  return smoothstep(0.42, 0.78, far);
}

// How much of a blurred rectangle covers a place.
float pane(vec2 uv, vec2 from, vec2 to, float blur) {
  vec2 near = smoothstep(from - blur, from + blur, uv) * smoothstep(to + blur, to - blur, uv);
  return near.x * near.y;
}

// Distant lamps out of focus.
float lamps(vec2 uv, float cells, float share, float seed) {
  vec2 i = floor(uv * cells);
  float sum = 0.0;
  for (int k = 0; k < 9; k++) {
    vec2 c = i + vec2(k % 3, k / 3) - 1.0;
    float r = hash(c + seed);
    if (r > share) continue;
    vec2 at = (c + 0.2 + 0.6 * vec2(hash(c + seed + 7.0), hash(c + seed + 13.0))) / cells;
    float size = (0.2 + 0.22 * hash(c + seed + 19.0)) / cells;
    float d = length(uv - at) / size;
    sum += (0.75 + 0.35 * smoothstep(0.55, 0.95, d)) * smoothstep(1.08, 0.9, d) * (0.3 + 0.7 * hash(c + seed + 29.0));
  }
  return sum;
}
