import type { CanvasKit, GrDirectContext, RuntimeEffect, Surface } from 'canvaskit-wasm';
import engineFile from 'canvaskit-wasm/bin/full/canvaskit.wasm';
import { createStore } from '@/store';
import type { Uniforms } from '../skia.types';

export type Engine = CanvasKit;

/** None while it loads, false where the browser can't draw with it. */
export const engine = createStore<Engine | null | false>(null);
let loading: Promise<void> | undefined;

/** Fetches several megabytes when something is to be drawn for the first time. */
export function loadEngine(): Promise<void> {
  loading ??= load();
  return loading;
}

/** Completes when nothing waits for the engine any more, at once when nobody has asked for it. */
export async function engineAtRest(): Promise<void> {
  await loading;
}

async function load() {
  try {
    const { default: start } = await import('canvaskit-wasm/bin/full/canvaskit');
    const kit = await start({ locateFile: () => engineFile });
    const probe = openDrawing(kit, new OffscreenCanvas(1, 1));
    probe?.close();
    engine.set(probe !== null && kit);
  } catch {
    engine.set(false);
  }
}

type Effect = { shader: RuntimeEffect; uniforms: string[] };
const effects = new Map<string, Effect | null>();

/** The compiled shader with the names of its uniforms, or null when there is something wrong with it. */
export function effectOf(kit: Engine, source: string): Effect | null {
  const known = effects.get(source);
  if (known !== undefined) return known;
  const shader = kit.RuntimeEffect.Make(source);
  const names = Array.from({ length: shader?.getUniformCount() ?? 0 }, (_, i) => shader?.getUniformName(i) ?? '');
  const effect = shader && { shader, uniforms: names };
  effects.set(source, effect);
  return effect;
}

/** A canvas with one of the 16 drawing contexts that a page holds. Beyond that it drops the oldest. */
export type Drawing = ReturnType<typeof openDrawing>;

export function openDrawing(kit: Engine, page: HTMLCanvasElement | OffscreenCanvas) {
  const handle = kit.GetWebGLContext(page);
  const gpu: GrDirectContext | null = handle ? kit.MakeWebGLContext(handle) : null;
  if (!gpu) return null;
  const webgl = page.getContext('webgl2') as WebGL2RenderingContext | null;
  let surface: Surface | null = null;

  return {
    isLost: () => webgl?.isContextLost() ?? true,
    /** Fills the canvas, whose size is in pixels, with the shader, whose unit is the dp. */
    paint(source: string, uniforms: Uniforms, width: number, height: number, density: number) {
      const effect = effectOf(kit, source);
      if (!surface || page.width !== width || page.height !== height) {
        surface?.delete();
        page.width = width;
        page.height = height;
        surface = kit.MakeOnScreenGLSurface(gpu, width, height, kit.ColorSpace.SRGB);
      }
      if (!effect || !surface) return;
      const shader = effect.shader.makeShader(effect.uniforms.flatMap((name) => uniforms[name] ?? Number.NaN));
      const brush = new kit.Paint();
      brush.setShader(shader);
      brush.setBlendMode(kit.BlendMode.Src);
      const canvas = surface.getCanvas();
      canvas.save();
      canvas.scale(density, density);
      canvas.drawPaint(brush);
      canvas.restore();
      surface.flush();
      brush.delete();
      shader.delete();
    },
    close() {
      surface?.delete();
      gpu.delete();
      kit.deleteContext(handle);
      webgl?.getExtension('WEBGL_lose_context')?.loseContext(); // or it counts until the page is tidied up
    },
  };
}
