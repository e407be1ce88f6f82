// On the sofa under a blanket, with a lamp beside it.
const vec3 HEAD = vec3(-0.03, 0.182, 0.0);
const vec3 PHONE = vec3(0.112, -0.088, 0.2);
const vec2 LAMP = vec2(0.265, 0.15);
const float HEAD_SIZE = 0.132;
const int SEAT = 1, CUSHION = 2, SHADE = 3, SKIN = 10, HAIR = 11, JUMPER = 12, BLANKET = 13, CASE = 14;

vec3 inHead(vec3 p) { return turned(-0.32, -0.36, 0.12) * (p - HEAD) / HEAD_SIZE; }

// Hair falls from the crown to all sides.
float strands(vec3 p, float many) {
  vec2 q = p.xz - HEAD.xz - vec2(0.015, 0.0);
  return noise(vec3(atan(q.x, q.y + 0.02) * many + 20.0, p.y * 7.0 + 3.0 * sin(p.y * 9.0), 4.0 + length(q) * 20.0));
}

vec2 scene(vec3 p) {
  vec2 s = vec2(FAR, 0);
  vec3 h = inHead(p);
  float face = headShape(h) * HEAD_SIZE;
  float neck = limb(p, vec3(-0.03, 0.13, -0.03), vec3(-0.035, -0.04, -0.05), 0.046, 0.054);
  put(s, blend(face, neck, 0.03), SKIN);

  // Long hair that falls on both shoulders.
  float hair = ball(h - vec3(0, 0.26, -0.14), vec3(0.85, 0.84, 0.9));
  vec3 parted = h + vec3(0, 0.45 * abs(h.x - 0.12), 0);
  hair = carve(hair, ball(parted - vec3(0.02, -0.26, 0.9), vec3(0.66, 1.16, 0.78)), 0.1) * HEAD_SIZE;
  float wave = 0.012 * sin(p.y * 30.0);
  vec3 q = p - vec3(wave, 0, 0);
  float locks = blend(
    limb(q, vec3(-0.125, 0.2, -0.03), vec3(-0.15, 0.03, 0.0), 0.032, 0.04),
    limb(q, vec3(-0.15, 0.03, 0.0), vec3(-0.12, -0.13, 0.055), 0.04, 0.016), 0.03);
  locks = blend(locks, blend(
    limb(q, vec3(0.06, 0.2, -0.05), vec3(0.085, 0.03, -0.01), 0.03, 0.038),
    limb(q, vec3(0.085, 0.03, -0.01), vec3(0.06, -0.12, 0.05), 0.038, 0.016), 0.03), 0.01);
  hair = blend(hair, locks, 0.05);
  if (hair < 0.05) hair -= 0.012 * strands(p, 9.0) + 0.0025 * strands(p, 45.0);
  put(s, hair * 0.7, HAIR);

  vec3 b = vec3(abs(p.x + 0.035), p.yz);
  float body = ball(p - vec3(-0.035, -0.3, -0.07), vec3(0.17, 0.32, 0.12));
  body = blend(body, limb(b, vec3(0.03, -0.035, -0.06), vec3(0.145, -0.08, -0.06), 0.042, 0.055), 0.08);
  body = blend(body, limb(p, vec3(-0.19, -0.09, -0.05), vec3(-0.25, -0.32, 0.04), 0.06, 0.055), 0.04);
  body = blend(body, limb(p, vec3(-0.25, -0.32, 0.04), vec3(-0.02, -0.27, 0.19), 0.054, 0.042), 0.04);
  body = blend(body, limb(p, vec3(0.12, -0.09, -0.05), vec3(0.235, -0.29, 0.04), 0.06, 0.055), 0.04);
  body = blend(body, limb(p, vec3(0.235, -0.29, 0.04), vec3(0.155, -0.19, 0.18), 0.054, 0.04), 0.04);
  if (body < 0.05) {
    float folds = noise(vec3(p.x * 9.0 + p.y * 7.0, p.y * 7.0 - p.x * 6.0, p.z * 6.0));
    body += 0.02 * (folds - 0.5);
  }
  put(s, body * 0.85, JUMPER);

  float rest = limb(p, vec3(-0.02, -0.268, 0.195), vec3(0.03, -0.272, 0.21), 0.024, 0.021);
  for (int i = 0; i < 4; i++) {
    vec3 knuckle = vec3(0.034, -0.257 - 0.0145 * float(i), 0.222 - 0.003 * float(i));
    vec3 tip = knuckle + vec3(0.034 - 0.004 * abs(float(i) - 1.3), -0.016, 0.004);
    rest = blend(rest, limb(p, knuckle, tip, 0.0095, 0.0075), 0.006);
  }
  put(s, rest, SKIN);

  // Knees drawn up under the blanket.
  float cover = ball(p - vec3(-0.06, -0.5, 0.16), vec3(0.17, 0.2, 0.15));
  cover = blend(cover, ball(p - vec3(0.13, -0.52, 0.16), vec3(0.16, 0.19, 0.15)), 0.08);
  cover = blend(cover, ball(p - vec3(0.0, -0.74, 0.12), vec3(0.5, 0.22, 0.2)), 0.15);
  if (cover < 0.06) {
    float folds = noise(vec3(p.x * 5.0 + 2.0 * p.y, p.y * 4.0, p.z * 5.0));
    cover += 0.035 * (folds - 0.5) - 0.0016 * sin(240.0 * (p.x + 0.15 * folds)) * sin(240.0 * p.y);
  }
  put(s, cover * 0.8, BLANKET);

  vec3 f = turned(0.3, 0.28, -0.1) * (p - PHONE);
  put(s, phoneShape(f), CASE);
  put(s, blend(handShape(f), limb(p, vec3(0.16, -0.2, 0.17), PHONE + vec3(0.014, -0.06, 0.0), 0.026, 0.02), 0.02), SKIN);

  float seat = slab(p - vec3(0.0, -0.37, -0.42), vec3(0.62, 0.36, 0.16), 0.12);
  seat = min(seat, slab(p - vec3(0.62, -0.5, -0.1), vec3(0.13, 0.3, 0.4), 0.12));
  put(s, seat + 0.008 * noise(p * 7.0), SEAT);
  vec3 c = turned(0.1, 0.2, 0.25) * (p - vec3(-0.33, -0.14, -0.2));
  put(s, blend(ball(c, vec3(0.17, 0.15, 0.08)), slab(c, vec3(0.13, 0.12, 0.03), 0.03), 0.08), CUSHION);
  return s;
}

struct Surface { vec3 colour; float soft; float flesh; float gloss; float tight; vec3 glow; };

Surface surface(vec3 p, vec3 n, int m) {
  vec3 hair = vec3(0.13, 0.05, 0.03);
  if (m == SKIN) return Surface(faceColour(inHead(p), vec3(0.68, 0.4, 0.28), hair * 0.6), 0.3, 1.0, 0.06, 18.0, vec3(0));
  if (m == HAIR) return Surface(hair * (0.45 + 1.1 * strands(p, 70.0)), 0.3, 0.0, 0.1, 14.0, vec3(0));
  if (m == JUMPER) return Surface(vec3(0.2, 0.24, 0.2), 0.3, 0.0, 0.0, 1.0, vec3(0));
  if (m == BLANKET) return Surface(vec3(0.5, 0.3, 0.26), 0.35, 0.0, 0.0, 1.0, vec3(0));
  if (m == SEAT) return Surface(vec3(0.13, 0.06, 0.12), 0.25, 0.0, 0.0, 1.0, vec3(0));
  if (m == CUSHION) return Surface(vec3(0.42, 0.2, 0.1), 0.3, 0.0, 0.0, 1.0, vec3(0));
  return Surface(vec3(0.03, 0.025, 0.035), 0.0, 0.0, 0.3, 40.0, vec3(0));
}

Light light() {
  return Light(
    normalize(vec3(0.8, 0.5, 0.55)), vec3(2.1, 1.1, 0.6),
    vec3(0.17, 0.12, 0.3), vec3(0.1, 0.05, 0.08),
    vec3(0.6, 0.42, 0.7),
    PHONE - vec3(0, 0, 0.05), vec3(1.3, 1.15, 2.0),
    normalize(HEAD - vec3(0, 0.12, 0.06) - PHONE)
  );
}

vec3 behind(vec2 uv) {
  vec3 c = mix(vec3(0.1, 0.045, 0.08), vec3(0.05, 0.03, 0.075), smoothstep(-0.2, 0.65, uv.y));
  vec2 lamp = uv - LAMP;
  c += vec3(0.85, 0.36, 0.14) * 0.5 * exp(-6.0 * dot(lamp, lamp));
  // A window that the evening looks in at.
  vec3 dusk = mix(vec3(0.42, 0.15, 0.2), vec3(0.07, 0.06, 0.2), smoothstep(0.05, 0.45, uv.y));
  dusk += vec3(1.0, 0.5, 0.2) * 0.5 * lamps(uv, 15.0, 0.4, 3.0) * smoothstep(0.2, 0.1, uv.y);
  c = mix(c, vec3(0.03, 0.018, 0.035), pane(uv, vec2(-0.6, 0.02), vec2(-0.155, 0.9), 0.01));
  c = mix(c, dusk, pane(uv, vec2(-0.6, 0.05), vec2(-0.31, 0.9), 0.01) + pane(uv, vec2(-0.29, 0.05), vec2(-0.18, 0.9), 0.01));
  // The lamp: a shade on its stand.
  c = mix(c, vec3(0.05, 0.025, 0.03), pane(uv, vec2(LAMP.x - 0.006, -0.5), vec2(LAMP.x + 0.006, LAMP.y), 0.005));
  float wide = 0.075 - 0.35 * lamp.y;
  float shade_ = smoothstep(0.008, -0.008, abs(lamp.x) - wide) * smoothstep(0.066, 0.054, abs(lamp.y));
  return mix(c, vec3(2.2, 1.15, 0.5) * (0.55 + 0.6 * exp(-300.0 * dot(lamp, lamp))), shade_);
}

vec3 air(vec2 uv) {
  vec2 lamp = uv - LAMP;
  vec2 p = uv - PHONE.xy;
  return vec3(1.0, 0.5, 0.2) * 0.12 * exp(-14.0 * dot(lamp, lamp))
    + vec3(0.3, 0.24, 0.45) * exp(-70.0 * dot(p, p)) * 0.15;
}
