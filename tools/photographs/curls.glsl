// By a window at dusk, in a wide jumper.
const vec3 HEAD = vec3(0.0, 0.14, 0.02);
const vec3 PHONE = vec3(-0.214, -0.375, 0.2);
const float HEAD_SIZE = 0.126;
const int SKIN = 10, HAIR = 11, KNIT = 12, CASE = 13;

vec3 inHead(vec3 p) { return turned(-0.3, 0.42, -0.08) * (p - HEAD) / HEAD_SIZE; }

// Ringlets: strands that run along the slopes of a bumpy ground.
float curls(vec3 p) {
  p = p * 46.0 + 3.0;
  vec3 q = p + 0.5 * vec3(noise(p * 1.9), noise(p * 1.9 + 17.0), noise(p * 1.9 + 31.0));
  float bump = noise(q);
  return bump + 0.07 * sin(bump * 60.0 + 5.0 * noise(p * 2.3 + 9.0));
}

vec2 scene(vec3 p) {
  vec2 s = vec2(FAR, 0);
  vec3 h = inHead(p);
  float face = headShape(h) * HEAD_SIZE;
  float neck = limb(p, vec3(0.004, 0.05, -0.03), vec3(0.0, -0.1, -0.06), 0.049, 0.05);
  put(s, blend(face, neck, 0.03), SKIN);

  vec3 q = h - vec3(0, 0.25, -0.3);
  float hair = ball(q, vec3(1.02, 0.85, 0.95));
  hair = blend(hair, ball(h - vec3(0.0, -0.2, -0.45), vec3(1.08, 0.85, 0.7)), 0.3);
  hair = carve(hair, ball(h - vec3(0, -0.3, 1.0), vec3(0.74, 1.08, 0.95)), 0.12);
  hair *= HEAD_SIZE;
  if (hair < 0.05) hair -= 0.03 * curls(p) - 0.006;
  else hair -= 0.026;
  put(s, hair * 0.7, HAIR);

  vec3 o = p;
  p.y -= 0.09; // the shoulders
  vec3 b = vec3(abs(p.x), p.yz);
  float body = ball(p - vec3(0, -0.46, -0.06), vec3(0.168, 0.34, 0.13));
  body = blend(body, limb(p, vec3(0, -0.5, -0.06), vec3(0, -0.9, -0.06), 0.12, 0.15), 0.08);
  body = blend(body, limb(b, vec3(0.0, -0.165, -0.045), vec3(0.145, -0.215, -0.05), 0.05, 0.06), 0.09);
  body = blend(body, limb(p, vec3(0.158, -0.23, -0.05), vec3(0.215, -0.52, -0.01), 0.062, 0.06), 0.04);
  body = blend(body, limb(p, vec3(0.215, -0.52, -0.01), vec3(0.17, -0.78, 0.1), 0.06, 0.05), 0.04);
  body = blend(body, limb(p, vec3(-0.158, -0.23, -0.05), vec3(-0.25, -0.53, 0.02), 0.062, 0.06), 0.04);
  body = blend(body, limb(p, vec3(-0.25, -0.53, 0.02), vec3(-0.225, -0.525, 0.15), 0.058, 0.042), 0.04);
  float collar = length(vec2(length((p - vec3(0, -0.135, -0.04)).xz) - 0.062, (p.y + 0.135) * 0.75)) - 0.02;
  body = blend(body, collar, 0.02);
  if (body < 0.05) {
    float folds = noise(vec3(p.x * 9.0 + p.y * 7.0, p.y * 5.0 - p.x * 6.0, p.z * 6.0));
    body += 0.018 * (folds - 0.5) - 0.0012 * sin(p.x * 420.0 + 9.0 * folds);
  }
  put(s, body * 0.85, KNIT);

  p = o;
  vec3 f = turned(0.35, -0.25, 0.16) * (p - PHONE);
  put(s, phoneShape(f), CASE);
  put(s, blend(handShape(f), limb(p, vec3(-0.25, -0.47, 0.13), PHONE + vec3(0.012, -0.06, 0.0), 0.026, 0.02), 0.02), SKIN);
  return s;
}

struct Surface { vec3 colour; float soft; float flesh; float gloss; float tight; vec3 glow; };

Surface surface(vec3 p, vec3 n, int m) {
  vec3 hair = vec3(0.055, 0.026, 0.022);
  vec3 skin = vec3(0.42, 0.195, 0.115) * mix(0.6, 1.0, smoothstep(-0.25, -0.1, p.y)); // the hand is in the sun
  if (m == SKIN) return Surface(faceColour(inHead(p), skin, hair), 0.3, 1.0, 0.06, 18.0, vec3(0));
  if (m == HAIR) return Surface(hair * (0.3 + 2.0 * pow(curls(p), 1.5)), 0.35, 0.0, 0.05, 12.0, vec3(0));
  if (m == KNIT) return Surface(vec3(0.4, 0.25, 0.19), 0.3, 0.0, 0.0, 1.0, vec3(0));
  return Surface(vec3(0.03, 0.025, 0.035), 0.0, 0.0, 0.1, 40.0, vec3(0));
}

Light light() {
  return Light(
    normalize(vec3(0.78, 0.38, 0.66)), vec3(2.3, 1.15, 0.6),
    vec3(0.2, 0.15, 0.36), vec3(0.09, 0.045, 0.09),
    vec3(0.75, 0.5, 0.85),
    PHONE - vec3(0, 0, 0.05), vec3(1.5, 1.3, 2.2),
    normalize(HEAD - vec3(0, 0.12, 0.06) - PHONE)
  );
}

vec3 behind(vec2 uv) {
  float low = smoothstep(0.55, -0.2, uv.y);
  vec3 c = mix(vec3(0.05, 0.035, 0.11), vec3(0.3, 0.1, 0.12), low);
  c = mix(c, vec3(0.95, 0.36, 0.13), 0.75 * exp(-pow((uv.y + 0.12) * 4.2, 2.0)) * smoothstep(-0.5, 0.5, uv.x));
  c = mix(c, mix(vec3(0.9, 0.3, 0.2), vec3(0.3, 0.13, 0.24), smoothstep(0.0, 0.4, uv.y)), 0.55 * clouds(uv));
  float hills = -0.1 + 0.03 * sin(uv.x * 7.0 + 2.0);
  c = mix(c, vec3(0.3, 0.1, 0.12), 0.8 * smoothstep(0.02, -0.02, uv.y - hills));
  float roofs = -0.17 + 0.035 * sin(uv.x * 9.0) + 0.02 * sin(uv.x * 23.0 + 1.0);
  c = mix(c, vec3(0.055, 0.025, 0.06), smoothstep(0.03, -0.03, uv.y - roofs));
  c += vec3(0.9, 0.42, 0.16) * (0.5 * lamps(uv, 9.0, 0.4, 3.0) + 0.35 * lamps(uv, 21.0, 0.5, 8.0)) * smoothstep(-0.1, -0.18, uv.y);
  // The frame of the window, and a curtain before it.
  c = mix(c, vec3(0.035, 0.02, 0.04), 0.85 * smoothstep(0.03, 0.008, abs(uv.x - 0.26)));
  float folds = 0.5 + 0.5 * sin(uv.x * 62.0 + 1.5 * sin(uv.y * 3.0));
  vec3 cloth = mix(vec3(0.045, 0.02, 0.05), vec3(0.16, 0.065, 0.1), folds * (0.45 + 0.55 * smoothstep(-0.5, -0.18, uv.x)));
  return mix(c, cloth, smoothstep(-0.15, -0.2, uv.x + 0.03 * sin(uv.y * 4.0)));
}

vec3 air(vec2 uv) {
  vec2 p = uv - PHONE.xy;
  return vec3(0.3, 0.24, 0.45) * exp(-70.0 * dot(p, p)) * 0.15;
}
