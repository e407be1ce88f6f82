import { type Canvas, type Tone, INK, at, glow, heart, line, oval, outline, puff, star } from './brush';
import { between } from './moves';

/** The light on the upper left of something round. */
export const shine = (g: Canvas, r: number) =>
  glow(g, '#fff', 0.9, { x: -0.44 * r, y: -0.58 * r, rx: 0.36 * r, ry: 0.2 * r, turn: -36 });

/** A round head at 0, 0. */
export function head(g: Canvas, tone: Tone, r = 40) {
  puff(g, oval(0, 0, r), tone, 0.3 * r);
  shine(g, r);
}

export function cheeks(g: Canvas, { colour = '#F0506E', apart = 23, y = 9, size = 8.5, strength = 0.5 } = {}) {
  for (const side of [-1, 1]) glow(g, colour, strength, { x: side * apart, y, rx: 1.25 * size, ry: 0.9 * size });
}

type Eyes = {
  apart?: number;
  y?: number;
  /** How high they are. */
  size?: number;
  /** From 0, closed, to 1. */
  open?: number;
  /** Where they look, from -1 to 1. */
  look?: [number, number];
};

/** Dark and shiny. Closed, each is a line that hangs down. */
export function eyes(g: Canvas, { apart = 14, y = -5, size = 8, open = 1, look: [lookX, lookY] = [0, 0] }: Eyes = {}) {
  for (const side of [-1, 1]) {
    at(g, { x: side * apart + 2.6 * lookX, y: y + 2.4 * lookY }, () => {
      if (open < 0.16) return line(g, `M${-0.72 * size} 0Q0 ${0.72 * size} ${0.72 * size} 0`, INK, 3.4);
      at(g, { sy: open }, () => {
        g.fillStyle = INK;
        g.fill(oval(0, 0, 0.74 * size, size));
      });
      if (open < 0.55) return;
      g.save();
      g.clip(oval(0, 0, 0.74 * size, size * open));
      g.fillStyle = '#fff';
      g.fill(oval(-0.2 * size + 0.8 * lookX, -0.38 * size * open, 0.27 * size, 0.31 * size));
      g.fillStyle = 'rgb(255 255 255 / 0.55)';
      g.fill(oval(0.24 * size, 0.42 * size, 0.14 * size));
      g.restore();
    });
  }
}

/** Eyes shut by joy, as two arches. */
export function arches(g: Canvas, { apart = 15, y = -5, size = 6.4, lift = 7.5 } = {}) {
  for (const side of [-1, 1]) {
    at(g, { x: side * apart, y }, () => line(g, `M${-size} ${lift / 3}Q0 ${-lift} ${size} ${lift / 3}`, INK, 3.8));
  }
}

/** Eyes pressed shut, as a pair of arrowheads. */
export function squeezed(g: Canvas, { apart = 15, y = -5, size = 5.5 } = {}) {
  for (const side of [-1, 1]) {
    at(g, { x: side * apart, y, sx: -side }, () =>
      line(g, `M${-size} ${-size * 0.8}L${size * 0.8} 0L${-size} ${size * 0.8}`, INK, 3.8),
    );
  }
}

export function brows(g: Canvas, { apart = 14, y = -18, length = 5.5, inner = 0, width = 3 } = {}) {
  for (const side of [-1, 1]) {
    at(g, { x: side * apart, y, sx: side }, () =>
      line(g, `M${-length} ${inner}Q0 ${-1.6 - Math.abs(inner) * 0.1} ${length} ${-inner}`, INK, width),
    );
  }
}

type Mouth = {
  x?: number;
  y?: number;
  /** Half its width. */
  w?: number;
  /** How far its corners are above its middle; below 0 it is sad. */
  smile?: number;
  /** How far it is open. */
  open?: number;
  teeth?: boolean;
};

/** A line, or an open mouth with a tongue. */
export function mouth(g: Canvas, { x = 0, y = 12, w = 9, smile = 6, open = 0, teeth = false }: Mouth = {}) {
  at(g, { x, y }, () => {
    if (open < 1) return line(g, `M${-w} ${-smile / 2}Q0 ${smile} ${w} ${-smile / 2}`, INK, 3.6);
    const upper = -smile / 2;
    const lower = open + smile * 0.4;
    const shape = outline(
      `M${-w} ${upper}Q0 ${upper + smile * 0.45} ${w} ${upper}C${w * 1.02} ${between(upper, lower, 0.75)} ${w * 0.55} ${lower} 0 ${lower}C${-w * 0.55} ${lower} ${-w * 1.02} ${between(upper, lower, 0.75)} ${-w} ${upper}Z`,
    );
    g.fillStyle = '#5A1730';
    g.fill(shape);
    g.save();
    g.clip(shape);
    g.fillStyle = '#F2708A';
    g.fill(oval(0, lower + 0.5, w * 0.62, Math.max(2, (lower - upper) * 0.42)));
    if (teeth) {
      g.fillStyle = '#fff';
      g.fill(
        outline(
          `M${-w} ${upper - 3}H${w}V${upper + smile * 0.2 + 1.5}Q0 ${upper + smile * 0.45 + 3} ${-w} ${upper + smile * 0.2 + 1.5}Z`,
        ),
      );
    }
    g.restore();
    line(g, shape, INK, 2.6);
  });
}

/** Round with surprise, or with a yawn. */
export function roundMouth(g: Canvas, x: number, y: number, rx: number, ry: number) {
  const shape = oval(x, y, rx, ry);
  g.fillStyle = '#5A1730';
  g.fill(shape);
  g.save();
  g.clip(shape);
  g.fillStyle = '#F2708A';
  g.fill(oval(x, y + 0.95 * ry, 0.8 * rx, 0.55 * ry));
  g.restore();
  line(g, shape, INK, 2.6);
}

/** A small shiny thing that floats around somebody. */
export function bit(
  g: Canvas,
  kind: 'heart' | 'star' | 'spark',
  tone: Tone,
  x: number,
  y: number,
  r: number,
  turn = 0,
) {
  if (r < 0.3) return;
  const shape = { heart: () => heart(r), star: () => star(r), spark: () => star(r, 4, 0.42) }[kind]();
  at(g, { x, y, turn }, () => puff(g, shape, tone, r * 0.45));
}

/** A drop of water that hangs from 0, 0. */
export function drop(g: Canvas, x: number, y: number, r: number, turn = 0) {
  if (r < 0.3) return;
  at(g, { x, y, turn, sx: r, sy: r }, () => {
    const shape = outline('M0 -1.7C0.3 -0.9 1 -0.35 1 0.3A1 1 0 0 1 -1 0.3C-1 -0.35 -0.3 -0.9 0 -1.7Z');
    puff(g, shape, { light: '#E6FAFF', base: '#7CCBF7', deep: '#2F86D6' }, 0.55);
    g.fillStyle = 'rgb(255 255 255 / 0.85)';
    g.fill(oval(-0.36, 0.05, 0.2, 0.32, 20));
  });
}
