import { createStore } from '@/store';
import type { ShaderState, Uniforms } from '../pictures/skia.types';

/** Whether shaders can be drawn: "loading" until a moment after the page has first asked for one. */
export const engine = createStore<ShaderState>('loading');
let loading: Promise<void> | undefined;

/** Without a graphics card, drawing holds up the page. The words of the first screen get so long to come first. */
const HEAD_START_MS = 400;

/** To be called when something is to be drawn with a shader. */
export function loadEngine(): Promise<void> {
  loading ??= new Promise((done) => setTimeout(done, HEAD_START_MS)).then(() =>
    engine.set('WebGL2RenderingContext' in window ? 'ready' : 'absent'),
  );
  return loading;
}

/** Completes when nothing waits for the engine any more, at once when nobody has asked for it. */
export async function engineAtRest(): Promise<void> {
  await loading;
}

/** A triangle that the whole canvas lies in. */
const EVERYWHERE = `#version 300 es
void main() {
  gl_Position = vec4(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0, 0.0, 1.0);
}
`;

/** Shaders are written for the phone's engine. A browser has other names for some types, and counts pixels from below. */
const inBrowser = (source: string) => `#version 300 es
precision highp float;
uniform vec2 sheet_; // its height in pixels, and the pixels of a dp
out vec4 colour_;
${source.replace(/\b(?:float|half)(?=[234]\b)/g, 'vec').replace(/\bmain\b/, 'picture_')}
void main() {
  colour_ = picture_(vec2(gl_FragCoord.x, sheet_.x - gl_FragCoord.y) / sheet_.y);
}
`;

/** Compiles a shader. What it answers fills the canvas. */
function painterOf(gl: WebGL2RenderingContext, source: string) {
  const program = gl.createProgram();
  for (const [kind, text] of [
    [gl.VERTEX_SHADER, EVERYWHERE],
    [gl.FRAGMENT_SHADER, inBrowser(source)],
  ] as const) {
    const shader = gl.createShader(kind);
    if (!shader) continue; // the browser has taken the context away
    gl.shaderSource(shader, text);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
  }
  gl.linkProgram(program);
  const places = new Map<string, WebGLUniformLocation | null>();
  return (uniforms: Uniforms) => {
    gl.useProgram(program);
    for (const [name, value] of Object.entries(uniforms)) {
      let place = places.get(name);
      if (place === undefined) places.set(name, (place = gl.getUniformLocation(program, name)));
      const numbers = [value].flat();
      const set = [gl.uniform1fv, gl.uniform2fv, gl.uniform3fv, gl.uniform4fv][numbers.length - 1];
      set?.call(gl, place, numbers);
    }
    gl.drawArrays(gl.TRIANGLES, 0, 3);
  };
}

/** A canvas with one of the 16 drawing contexts that a page holds. Beyond that it drops the oldest. */
export type Drawing = NonNullable<ReturnType<typeof openDrawing>>;

export function openDrawing(page: HTMLCanvasElement | OffscreenCanvas) {
  const gl = page.getContext('webgl2', { antialias: false, depth: false }) as WebGL2RenderingContext | null;
  if (!gl) return null;
  const painters = new Map<string, (uniforms: Uniforms) => void>();

  return {
    isLost: () => gl.isContextLost(),
    /** Fills the canvas, whose size is in pixels, with the shader, whose unit is the dp. */
    paint(source: string, uniforms: Uniforms, width: number, height: number, density: number) {
      if (page.width !== width || page.height !== height) {
        page.width = width;
        page.height = height;
        gl.viewport(0, 0, width, height);
      }
      let paint = painters.get(source);
      if (!paint) painters.set(source, (paint = painterOf(gl, source)));
      paint({ ...uniforms, sheet_: [height, density] });
    },
    close() {
      gl.getExtension('WEBGL_lose_context')?.loseContext(); // else it goes on counting among the few that a page may have
    },
  };
}
