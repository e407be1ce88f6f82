// On a roof over the town, in a woollen hat.
const vec3 HEAD = vec3(-0.03, 0.118, 0.02);
const vec3 PHONE = vec3(0.047, -0.271, 0.2);
const float HEAD_SIZE = 0.138;
const int SKIN = 10, HAIR = 11, WOOL = 12, COAT = 13, CASE = 14, SHIRT = 15;

vec3 inHead(vec3 p) { return turned(-0.3, -0.34, 0.07) * (p - HEAD) / HEAD_SIZE; }

vec2 scene(vec3 p) {
  vec2 s = vec2(FAR, 0);
  vec3 h = inHead(p);
  float face = headShape(h * vec3(0.97, 1, 1)) * HEAD_SIZE;
  float neck = limb(p, vec3(-0.025, 0.05, -0.03), vec3(-0.02, -0.15, -0.05), 0.052, 0.062);
  put(s, blend(face, neck, 0.03) * 0.95, SKIN);

  float hair = ball(h - vec3(0, 0.12, -0.18), vec3(0.79, 0.7, 0.8));
  vec3 side = vec3(abs(h.x), h.yz);
  hair = carve(hair, ball(h - vec3(0, -0.4, 0.95), vec3(0.78, 0.95, 0.98)), 0.08);
  hair = blend(hair, ball(side - vec3(0.635, 0.14, 0.12), vec3(0.1, 0.3, 0.16)), 0.1); // before the ears
  put(s, hair * HEAD_SIZE, HAIR);

  vec3 q = h - vec3(0, 0.44, -0.12);
  float round_ = atan(q.x, q.z);
  float hat = ball(q - vec3(0, 0.06, -0.05), vec3(0.87, 0.76, 0.95));
  hat = max(hat, -(q.y + 0.05 - 0.12 * q.z));
  float cuff = length(vec2(length(q.xz / vec2(0.86, 0.94)) - 0.96, max(abs(q.y - 0.06 - 0.12 * q.z) - 0.12, 0.0))) - 0.075;
  hat = min(hat, cuff) - 0.02 * abs(sin(round_ * 26.0)) * smoothstep(0.05, 0.5, length(q.xz));
  hat -= 0.006 * sin(q.y * 95.0 + 2.0 * abs(sin(round_ * 26.0)));
  put(s, hat * HEAD_SIZE * 0.75, WOOL);

  vec3 o = p;
  p.y -= 0.035; // the shoulders
  vec3 b = vec3(abs(p.x + 0.02), p.yz);
  float shirt = ball(p - vec3(-0.02, -0.42, -0.03), vec3(0.16, 0.36, 0.088));
  float ring = length(vec2(length((p - vec3(-0.022, -0.105, -0.04)).xz) - 0.068, (p.y + 0.105) * 0.8)) - 0.014;
  put(s, blend(shirt, ring, 0.03), SHIRT);

  float coat = ball(p - vec3(-0.02, -0.45, -0.07), vec3(0.215, 0.36, 0.15));
  coat = blend(coat, limb(b, vec3(0.05, -0.13, -0.07), vec3(0.18, -0.185, -0.06), 0.05, 0.07), 0.09);
  coat = blend(coat, limb(p, vec3(-0.215, -0.2, -0.05), vec3(-0.29, -0.47, 0.0), 0.075, 0.066), 0.04);
  coat = blend(coat, limb(p, vec3(-0.29, -0.47, 0.0), vec3(-0.23, -0.72, 0.08), 0.066, 0.056), 0.04);
  coat = blend(coat, limb(p, vec3(0.175, -0.2, -0.05), vec3(0.255, -0.45, 0.0), 0.075, 0.066), 0.04);
  float forearm = limb(p, vec3(0.255, -0.45, 0.0), vec3(0.085, -0.37, 0.17), 0.064, 0.046);
  float along = forearm < coat ? p.x - 0.4 * p.z : p.y + 0.15 * abs(p.x);
  coat = blend(coat, forearm, 0.04);
  float open = abs(p.x + 0.02) - 0.035 - 0.05 * smoothstep(-0.5, -0.12, p.y);
  coat = carve(coat, max(open, 0.02 - p.z), 0.03);
  vec3 c = p - vec3(-0.022, -0.1, -0.05);
  float collar = length(vec2(length(c.xz * vec2(1, 0.9)) - 0.1, max(abs(c.y + 0.1 * c.z) - 0.022, 0.0))) - 0.022;
  collar = carve(collar, max(abs(c.x) - 0.055, 0.02 - c.z), 0.03);
  coat = blend(coat, collar, 0.025);
  if (coat < 0.05) {
    float folds = noise(vec3(p.x * 9.0 - p.y * 5.0, p.y * 9.0 + p.x * 5.0, p.z * 8.0));
    float quilt = sqrt(abs(sin(along * 52.0 + 0.8 * folds)));
    coat += (0.02 * (folds - 0.5) - 0.016 * (quilt - 0.5)) * smoothstep(0.0, 0.06, open);
  }
  put(s, coat * 0.85, COAT);

  p = o;
  vec3 f = turned(0.4, 0.2, -0.1) * (p - PHONE);
  put(s, phoneShape(f), CASE);
  put(s, blend(handShape(f), limb(p, vec3(0.088, -0.348, 0.175), PHONE + vec3(0.014, -0.06, 0.0), 0.024, 0.022), 0.02), SKIN);
  return s;
}

struct Surface { vec3 colour; float soft; float flesh; float gloss; float tight; vec3 glow; };

Surface surface(vec3 p, vec3 n, int m) {
  vec3 hair = vec3(0.05, 0.03, 0.025);
  if (m == SKIN) {
    vec3 h = inHead(p);
    vec3 skin = vec3(0.56, 0.3, 0.19);
    float beard = smoothstep(-0.24, -0.42, h.y - 0.3 * abs(h.x)) * smoothstep(-1.15, -0.9, h.y) * smoothstep(-0.4, 0.1, h.z);
    beard *= smoothstep(0.85, 1.15, length((h.xy - vec2(0, -0.455)) / vec2(0.17, 0.075)));
    return Surface(mix(faceColour(h, skin, hair), hair * 2.2, beard * (0.35 + 0.4 * noise(h * 55.0))), 0.3, 1.0, 0.06, 18.0, vec3(0));
  }
  if (m == HAIR) return Surface(hair, 0.3, 0.0, 0.05, 12.0, vec3(0));
  if (m == WOOL) return Surface(vec3(0.36, 0.11, 0.055), 0.3, 0.0, 0.0, 1.0, vec3(0));
  if (m == COAT) return Surface(vec3(0.1, 0.11, 0.19), 0.25, 0.0, 0.04, 9.0, vec3(0));
  if (m == SHIRT) return Surface(vec3(0.34, 0.26, 0.25), 0.3, 0.0, 0.0, 1.0, vec3(0));
  return Surface(vec3(0.03, 0.025, 0.035), 0.0, 0.0, 0.3, 40.0, vec3(0));
}

Light light() {
  return Light(
    normalize(vec3(-0.85, 0.3, 0.5)), vec3(2.4, 1.15, 0.62),
    vec3(0.2, 0.17, 0.42), vec3(0.1, 0.05, 0.1),
    vec3(0.8, 0.55, 0.9),
    PHONE - vec3(0, 0, 0.05), vec3(1.4, 1.25, 2.2),
    normalize(HEAD - vec3(0, 0.12, 0.06) - PHONE)
  );
}

float town(float x, float cells, float seed) {
  float at = x * cells, i = floor(at), f = fract(at);
  float here = hash(vec2(i, seed)), next = hash(vec2(i + (f > 0.5 ? 1.0 : -1.0), seed));
  return mix(here, next, 0.5 * smoothstep(0.47, 0.5, abs(f - 0.5)));
}

vec3 behind(vec2 uv) {
  vec3 c = mix(vec3(0.42, 0.13, 0.15), vec3(0.045, 0.035, 0.13), smoothstep(-0.1, 0.5, uv.y));
  c += vec3(1.0, 0.36, 0.12) * exp(-pow((uv.y + 0.05) * 5.0, 2.0)) * smoothstep(0.6, -0.6, uv.x);
  c = mix(c, mix(vec3(0.95, 0.33, 0.2), vec3(0.3, 0.13, 0.26), smoothstep(0.0, 0.35, uv.y)), 0.55 * clouds(uv + 3.0));
  float far = -0.08 + 0.13 * town(uv.x + 0.3, 9.0, 2.0);
  c = mix(c, vec3(0.16, 0.06, 0.1), smoothstep(0.012, -0.012, uv.y - far));
  float near = -0.22 + 0.16 * town(uv.x, 5.5, 5.0);
  c = mix(c, vec3(0.045, 0.025, 0.065), smoothstep(0.016, -0.016, uv.y - near));
  float glow = smoothstep(0.02, -0.06, uv.y - far);
  c += glow * (vec3(1.0, 0.5, 0.2) * lamps(uv, 17.0, 0.5, 3.0) + vec3(0.5, 0.35, 0.8) * lamps(uv, 9.0, 0.16, 31.0)) * 0.55;
  return mix(c, vec3(0.03, 0.018, 0.04), smoothstep(-0.44, -0.48, uv.y));
}

vec3 air(vec2 uv) {
  vec2 p = uv - PHONE.xy;
  return vec3(0.3, 0.24, 0.45) * exp(-70.0 * dot(p, p)) * 0.15;
}
