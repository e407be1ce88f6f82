import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type Page, chromium } from 'playwright';
import { chromiumOptions } from './chromium.mts';

// Paints the photographs of the first screens. Run it by hand after a change: npx tsx tools/photographs.ts [NAME …]
// Each shot is a small scene in GLSL, whose person is painted once more alone.

const SHOTS = ['curls', 'rooftop', 'sofa'];
const SOURCES = join(__dirname, 'photographs');
const TARGET = join(__dirname, '../assets/images/welcome');

type Painting = { shader: string; width: number; height: number; personOnly: boolean; quality: number };

async function main() {
  const asked = process.argv.slice(2);
  const browser = await chromium.launch(
    chromiumOptions('--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'),
  );
  const page = await browser.newPage();
  for (const name of asked.length > 0 ? asked : SHOTS) {
    const parts = ['stage', name, 'light'].map((part) => readFile(join(SOURCES, `${part}.glsl`), 'utf8'));
    const shader = (await Promise.all(parts)).join('\n');
    const shot = { shader, width: 1440, height: 1920, quality: 0.82 };
    await save(page, join(TARGET, `${name}.webp`), { ...shot, personOnly: false });
    await save(page, join(TARGET, `${name}-person.webp`), { ...shot, personOnly: true });
  }
  await browser.close();
}

async function save(page: Page, path: string, painting: Painting) {
  const bytes = Buffer.from(await page.evaluate(paint, painting), 'base64');
  await writeFile(path, bytes);
  console.log(`${path} ${Math.round(bytes.length / 1000)} kB`);
}

/** Runs in the page. Answers the file in base 64. */
async function paint({ shader, width, height, personOnly, quality }: Painting): Promise<string> {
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
  gl.uniform2f(gl.getUniformLocation(program, 'size'), width, height);
  gl.uniform1i(gl.getUniformLocation(program, 'personOnly'), personOnly ? 1 : 0);
  gl.enable(gl.SCISSOR_TEST);
  const strip = 16; // a browser gives up on what takes long at once
  for (let y = 0; y < height; y += strip) {
    gl.scissor(0, y, width, strip);
    gl.drawArrays(gl.TRIANGLES, 0, 3);
    gl.finish();
    await new Promise((done) => setTimeout(done));
  }
  const file = new Uint8Array(await (await canvas.convertToBlob({ type: 'image/webp', quality })).arrayBuffer());
  let text = '';
  for (const byte of file) text += String.fromCharCode(byte);
  return btoa(text);
}

void main();
