import { type Page, chromium } from 'playwright';
import { chromiumOptions } from './chromium.mts';

/** A number, or the parts of a vector, a matrix of 3 by 3 or a list of vectors of four. */
type Uniform = number | number[];

/** One drawing in the picture: its lower left corner and its size in pixels, counted from below as GLSL does. */
export type Frame = { corner: [number, number]; size: [number, number]; values: Record<string, Uniform> };

type Painting = { shader: string; width: number; height: number; quality: number; frames: Frame[] };

/** Opens a browser that draws without a graphics card, hands a page of it to `work`, and closes it. */
export async function withPainter(work: (page: Page) => Promise<void>) {
  const browser = await chromium.launch(
    chromiumOptions('--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'),
  );
  try {
    const page = await browser.newPage();
    await page.evaluate('globalThis.__name = (made) => made'); // functions that were compiled ask for it
    await work(page);
  } finally {
    await browser.close();
  }
}

/** Paints a scene in GLSL. Each frame has its `corner` and `size` as uniforms, and its own values. Answers a WebP. */
export async function painted(page: Page, painting: Painting): Promise<Buffer> {
  return Buffer.from(await page.evaluate(paint, painting), 'base64');
}

/** Runs in the page. Answers the file in base 64. */
async function paint({ shader, width, height, quality, frames }: Painting): Promise<string> {
  const canvas = new OffscreenCanvas(width, height);
  const gl = canvas.getContext('webgl2', { preserveDrawingBuffer: true });
  const program = gl?.createProgram();
  if (!gl || !program) throw new Error('This browser has no WebGL.');
  const corners = `#version 300 es
    void main() { gl_Position = vec4(4 * (gl_VertexID & 1) - 1, 2 * (gl_VertexID & 2) - 1, 0, 1); }`;
  for (const [kind, source] of [
    [gl.VERTEX_SHADER, corners],
    [gl.FRAGMENT_SHADER, shader],
  ] as const) {
    const part = gl.createShader(kind);
    if (!part) throw new Error('The browser has lost its WebGL.');
    gl.shaderSource(part, source);
    gl.compileShader(part);
    if (!gl.getShaderParameter(part, gl.COMPILE_STATUS)) throw new Error(gl.getShaderInfoLog(part) ?? 'It is wrong.');
    gl.attachShader(program, part);
  }
  gl.linkProgram(program);
  gl.useProgram(program);
  gl.enable(gl.SCISSOR_TEST);
  const strip = 16_000; // pixels: a browser gives up on what takes long at once
  for (const { corner, size, values } of frames) {
    for (const [name, value] of Object.entries({ corner, size, ...values })) {
      const place = gl.getUniformLocation(program, name);
      const parts = [value].flat();
      if (parts.length === 1) gl.uniform1fv(place, parts);
      else if (parts.length === 2) gl.uniform2fv(place, parts);
      else if (parts.length === 3) gl.uniform3fv(place, parts);
      else if (parts.length === 9) gl.uniformMatrix3fv(place, false, parts);
      else gl.uniform4fv(place, parts);
    }
    const rows = Math.max(1, Math.floor(strip / size[0]));
    for (let y = 0; y < size[1]; y += rows) {
      gl.scissor(corner[0], corner[1] + y, size[0], Math.min(rows, size[1] - y));
      gl.drawArrays(gl.TRIANGLES, 0, 3);
      gl.finish();
      await new Promise((done) => setTimeout(done));
    }
  }
  const file = new Uint8Array(await (await canvas.convertToBlob({ type: 'image/webp', quality })).arrayBuffer());
  let text = '';
  for (const byte of file) text += String.fromCharCode(byte);
  return btoa(text);
}
