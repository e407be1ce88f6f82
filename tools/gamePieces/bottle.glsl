#version 300 es
precision highp float;
// A bottle of green glass that lies on its side, its mouth up.
uniform vec2 size;
out vec4 painted;

const vec3 LIGHT = normalize(vec3(-0.45, 0.6, 0.7));

/** Half its width, from the foot at -1 to the mouth at 1. */
float outline(float y) {
  float r = mix(0.36, 0.125, smoothstep(0.18, 0.56, y));
  r *= smoothstep(-1.0, -0.93, y) * 0.12 + 0.88;
  return r + 0.035 * smoothstep(0.02, 0.0, abs(y - 0.86) - 0.035);
}

vec4 look(vec2 at) {
  vec2 uv = (at - 0.5 * size) / size.y * 2.1;
  float r = outline(uv.y), inside = smoothstep(0.004, -0.004, max(abs(uv.x) - r, abs(uv.y) - 0.93));
  float x = clamp(uv.x / r, -1.0, 1.0), z = sqrt(max(0.0, 1.0 - x * x));
  float slope = (outline(uv.y + 0.01) - outline(uv.y - 0.01)) / 0.02;
  vec3 n = normalize(vec3(x, -slope, z));
  float sun = max(dot(n, LIGHT), 0.0);
  vec3 glass = mix(vec3(0.05, 0.20, 0.12), vec3(0.20, 0.52, 0.30), pow(1.0 - z, 1.6) * 0.6 + 0.35 * sun);
  glass += vec3(0.5, 0.72, 0.54) * smoothstep(0.86, 0.97, dot(n, normalize(LIGHT + vec3(0, 0, 1))));
  glass += 0.25 * smoothstep(0.05, 0.0, abs(x - 0.62)) * smoothstep(-0.9, -0.6, uv.y) * (1.0 - smoothstep(0.2, 0.5, uv.y));
  float label = smoothstep(0.004, -0.004, abs(uv.y + 0.36) - 0.2);
  glass = mix(glass, vec3(0.93, 0.86, 0.74) * (0.5 + 0.6 * sun), label);
  float under = max(abs(uv.x - 0.06) - outline(uv.y + 0.05), abs(uv.y + 0.05) - 0.9);
  float shadow = 0.45 * smoothstep(0.12, -0.05, under);
  return vec4(glass * inside, max(inside, shadow * (1.0 - inside)));
}

void main() {
  vec4 sum = vec4(0.0);
  for (int y = 0; y < 2; y++)
    for (int x = 0; x < 2; x++) sum += look(gl_FragCoord.xy + vec2(float(x), float(y)) * 0.5 - 0.25);
  painted = sum / 4.0;
}
