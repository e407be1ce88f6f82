float shade(vec3 from, vec3 way, float far, float soft) {
  float lit = 1.0, t = 0.012;
  for (int i = 0; i < 36; i++) {
    float d = scene(from + way * t).x;
    lit = min(lit, 0.5 + 0.5 * soft * d / t);
    if (lit < 0.0 || t > far) break;
    t += clamp(d, 0.008, 0.08);
  }
  lit = clamp(lit, 0.0, 1.0);
  return lit * lit * (3.0 - 2.0 * lit);
}

float openness(vec3 p, vec3 n) {
  float closed = 0.0, weight = 1.0;
  for (int i = 1; i < 6; i++) {
    float h = 0.014 * float(i * i) * 0.45 + 0.004;
    closed += (h - scene(p + n * h).x) * weight;
    weight *= 0.72;
  }
  return clamp(1.0 - 3.2 * closed, 0.0, 1.0);
}

vec3 facing(vec3 p) {
  vec3 n = vec3(0);
  for (int i = 0; i < 4; i++) {
    vec3 e = 0.5773 * (2.0 * vec3(((i + 3) >> 1) & 1, (i >> 1) & 1, i & 1) - 1.0);
    n += e * scene(p + e * 0.0007).x;
  }
  return normalize(n);
}

vec3 lit(vec3 p, vec3 n, vec3 eye, Surface s, Light light) {
  float open = openness(p, n);
  float sun = dot(n, light.sun);
  float wrap = s.soft;
  float direct = clamp((sun + wrap) / (1.0 + wrap), 0.0, 1.0);
  float shadow = shade(p + n * 0.004, light.sun, 1.2, 4.5);
  // Light that went through skin comes out red where the shadow begins.
  vec3 warm = mix(vec3(shadow), pow(vec3(shadow), vec3(0.6, 1.1, 1.3)), s.flesh);
  vec3 c = s.colour * light.sunColour * direct * warm;
  c += s.colour * mix(light.ground, light.sky, 0.5 + 0.5 * n.y) * open;
  vec3 toPhone = light.phone - p;
  float near = dot(toPhone, toPhone);
  vec3 way = toPhone * inversesqrt(near);
  float reach = clamp((dot(n, way) + wrap) / (1.0 + wrap), 0.0, 1.0) / (1.0 + 14.0 * near);
  reach *= smoothstep(-0.15, 0.5, dot(-way, light.screen)); // the hand around it lies behind the screen
  c += s.colour * light.phoneColour * reach * mix(0.4, 1.0, open);
  float edge = pow(1.0 - clamp(dot(n, -eye), 0.0, 1.0), 3.0);
  c += (0.25 + s.colour) * light.rim * edge * smoothstep(-0.35, 0.75, n.y) * open;
  // A low sun draws a bright edge on its side.
  float outline = pow(1.0 - clamp(dot(n, -eye), 0.0, 1.0), 2.5) * clamp(sun + 0.35, 0.0, 1.0);
  c += 0.9 * (0.12 + s.colour) * light.sunColour * outline * open;
  vec3 middle = normalize(light.sun - eye);
  c += light.sunColour * s.gloss * pow(max(dot(n, middle), 0.0), s.tight) * shadow;
  middle = normalize(way - eye);
  c += light.phoneColour * s.gloss * 0.6 * pow(max(dot(n, middle), 0.0), s.tight) * reach;
  return c + s.glow;
}

vec3 film(vec3 c) {
  c *= 0.6;
  c = (c * (2.51 * c + 0.03)) / (c * (2.43 * c + 0.59) + 0.14);
  return pow(clamp(c, 0.0, 1.0), vec3(1.0 / 2.2));
}

void main() {
  vec4 sum = vec4(0);
  const int SIDE = 2;
  for (int k = 0; k < SIDE * SIDE; k++) {
    vec2 at = gl_FragCoord.xy + (vec2(k % SIDE, k / SIDE) + 0.5) / float(SIDE) - 0.5;
    vec2 uv = (at - 0.5 * size) / size.x;
    vec3 eye = normalize(vec3(uv, -4.0));
    vec3 start = vec3(0, 0, 4);
    float t = 3.0;
    vec2 hit = vec2(1, 0);
    for (int i = 0; i < 110; i++) {
      hit = scene(start + eye * t);
      if (hit.x < 0.0004 || t > 6.5) break;
      t += hit.x * 0.8;
    }
    bool isHit = hit.x < 0.004 && t <= 6.5;
    bool isPerson = isHit && int(hit.y + 0.5) >= NOBODY;
    if (personOnly && !isPerson) continue;
    vec3 c;
    if (isHit) {
      vec3 p = start + eye * t;
      vec3 n = facing(p);
      c = lit(p, n, eye, surface(p, n, int(hit.y + 0.5)), light());
    } else c = behind(uv);
    c += air(uv);
    c = film(c);
    sum += vec4(c, 1);
  }
  float alpha = sum.a / float(SIDE * SIDE);
  vec3 c = sum.a > 0.0 ? sum.rgb / sum.a : vec3(0);
  c += (hash(gl_FragCoord.xy) + hash(gl_FragCoord.yx + 71.0) - 1.0) * 0.012;
  painted = vec4(c * alpha, alpha);
}
