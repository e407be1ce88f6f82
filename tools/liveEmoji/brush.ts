/** A canvas that is 100 units wide and high, with 0, 0 in its middle. */
export type Canvas = OffscreenCanvasRenderingContext2D;

/** What a thing is made of. */
export type Tone = { light: string; base: string; deep: string };

/** Clay of a colour, which is richer where the light doesn't reach it. Yellows would look dirty there without a word. */
export const clay = (
  colour: string,
  deep = `oklch(from ${colour} calc(l * 0.7) calc(c * 1.3 + 0.03) calc(h - 14))`,
): Tone => ({ light: `oklch(from ${colour} calc(l + (1 - l) * 0.6) calc(c * 0.75) h)`, base: colour, deep });

/** The dark of eyes, brows and mouths. */
export const INK = '#2E1A33';

type Pose = { x?: number; y?: number; turn?: number; sx?: number; sy?: number };

/** Draws something at its place. The turn is in degrees; a thing that is stretched keeps its volume. */
export function at(g: Canvas, { x = 0, y = 0, turn = 0, sx = 1, sy = 1 }: Pose, draw: () => void) {
  g.save();
  g.translate(x, y);
  g.rotate((turn * Math.PI) / 180);
  g.scale(sx, sy);
  draw();
  g.restore();
}

const scaleOf = (g: Canvas) => {
  const { a, b, c, d } = g.getTransform();
  return Math.sqrt(Math.abs(a * d - b * c));
};

/** In pixels: so far outside the canvas stands what throws a shade, for only the shade is to be seen. */
const AWAY = 4000;

type Shade = { colour: string; dx: number; dy: number; blur: number };

/** The light stays where it is when the shape turns. */
function throwShade(g: Canvas, shape: Path2D, { colour, dx, dy, blur }: Shade) {
  const scale = scaleOf(g);
  g.setTransform(new DOMMatrix().translate(-AWAY, 0).multiply(g.getTransform()));
  g.shadowColor = colour;
  g.shadowOffsetX = AWAY + dx * scale;
  g.shadowOffsetY = dy * scale;
  g.shadowBlur = blur * scale;
  g.fillStyle = '#000';
  g.fill(shape, 'evenodd');
}

/** Lets the edge of a shape throw a soft shade into it. */
function edge(g: Canvas, shape: Path2D, colour: string, dx: number, dy: number, blur: number) {
  const around = new Path2D();
  const half = AWAY / 4 / scaleOf(g);
  around.rect(-half, -half, 2 * half, 2 * half);
  around.addPath(shape);
  g.save();
  g.clip(shape);
  throwShade(g, around, { colour, dx, dy, blur });
  g.restore();
}

/** A soft round body of any outline, lit from the upper left. `depth` is how far it bulges, in units. */
export function puff(g: Canvas, shape: Path2D, { light, base, deep }: Tone, depth = 10) {
  g.fillStyle = base;
  g.fill(shape);
  edge(g, shape, deep, -0.55 * depth, -0.75 * depth, 2.1 * depth);
  edge(g, shape, light, 0.42 * depth, 0.5 * depth, 1.1 * depth);
  edge(g, shape, deep, -0.08 * depth, -0.1 * depth, 0.22 * depth);
}

/** Lets what is drawn next lie on what is there already. */
export function shadeUnder(g: Canvas, shape: Path2D) {
  g.save();
  g.globalCompositeOperation = 'source-atop';
  throwShade(g, shape, { colour: 'rgb(60 10 60 / 0.42)', dx: 1.4, dy: 2.2, blur: 6 });
  g.restore();
}

/** A soft spot of light or colour. */
export function glow(g: Canvas, colour: string, strength: number, { x, y, rx, ry, turn = 0 }: Spot) {
  at(g, { x, y, turn, sx: rx, sy: ry }, () => {
    const soft = g.createRadialGradient(0, 0, 0, 0, 0, 1);
    for (const [place, share] of [
      [0, 1],
      [0.4, 0.78],
      [0.75, 0.22],
      [1, 0],
    ] as const) {
      soft.addColorStop(place, `rgb(from ${colour} r g b / ${strength * share})`);
    }
    g.fillStyle = soft;
    g.fillRect(-1, -1, 2, 2);
  });
}

type Spot = { x: number; y: number; rx: number; ry: number; turn?: number };

export function oval(x: number, y: number, rx: number, ry = rx, turn = 0): Path2D {
  const shape = new Path2D();
  shape.ellipse(x, y, rx, ry, (turn * Math.PI) / 180, 0, 2 * Math.PI);
  return shape;
}

/** A closed shape from an SVG path. */
export const outline = (path: string) => new Path2D(path);

export function line(g: Canvas, path: string | Path2D, colour: string, width: number) {
  g.strokeStyle = colour;
  g.lineWidth = width;
  g.lineCap = 'round';
  g.lineJoin = 'round';
  g.stroke(typeof path === 'string' ? new Path2D(path) : path);
}

/** A heart around 0, 0, as wide as `2 * r`. */
export function heart(r: number, x = 0, y = 0): Path2D {
  const shape = new Path2D();
  const unit = new Path2D(
    'M0 0.92C-0.2 0.8 -1 0.25 -1 -0.3C-1 -0.66 -0.74 -0.88 -0.46 -0.88C-0.24 -0.88 -0.08 -0.76 0 -0.58C0.08 -0.76 0.24 -0.88 0.46 -0.88C0.74 -0.88 1 -0.66 1 -0.3C1 0.25 0.2 0.8 0 0.92Z',
  );
  shape.addPath(unit, new DOMMatrix([r, 0, 0, r, x, y]));
  return shape;
}

/** A star with rounded points. */
export function star(r: number, points = 5, inner = 0.5): Path2D {
  const shape = new Path2D();
  const corner = (index: number) => {
    const angle = (Math.PI * index) / points - Math.PI / 2;
    const radius = index % 2 ? r * inner : r;
    return [Math.cos(angle) * radius, Math.sin(angle) * radius] as const;
  };
  for (let index = 0; index < 2 * points; index++) {
    const [x, y] = corner(index);
    const [nextX, nextY] = corner(index + 1);
    if (index === 0) shape.moveTo((x + nextX) / 2, (y + nextY) / 2);
    else shape.arcTo(x, y, (x + nextX) / 2, (y + nextY) / 2, r * (index % 2 ? 0.35 : 0.16));
  }
  const [x, y] = corner(0);
  const [nextX, nextY] = corner(1);
  shape.arcTo(x, y, (x + nextX) / 2, (y + nextY) / 2, r * 0.16);
  shape.closePath();
  return shape;
}
