/*
 * Draws twelve pictures, each as a function of a moment in a loop from 0 to 1, and offers them by
 * name in `reactions`, which page.ts merges with the feelings. A drawing first works out a few
 * movements, such as a squeeze or a gasp, and lets one number drive several parts, so that body,
 * face and hands stay in step. Movements return to where they began by the end of the loop, and
 * nothing is kept between two calls. Later shapes cover earlier ones, which is why the order of
 * the calls matters throughout.
 */
import { type Canvas, type Tone, INK, at, clay, glow, heart, line, outline, oval, puff, shadeUnder } from './brush';
import { arches, bit, brows, cheeks, drop, eyes, head, mouth, roundMouth, shine } from './face';
import { type Drawing, between, from, once, part, pressed, smooth, swing } from './moves';
import { CREAM, GOLD, MINT, PINK, ROSE, SKY, VIOLET } from './tones';

/** A hand without fingers, as those of puppets. */
const mitt = (g: Canvas, tone: Tone, x: number, y: number, turn: number, length = 9) =>
  at(g, { x, y, turn }, () => {
    // Has to come before the hand, or it would be painted over it.
    shadeUnder(g, oval(0, 0, 7.5, length));
    puff(g, oval(0, 0, 7.5, length), tone, 3.2);
  });

/** A heart's double beat. */
const beat = (time: number) => once(time, 0.02, 0.2) + 0.7 * once(time, 0.2, 0.24);

const love: Drawing = (g, time) => {
  // The beats peak at 0.12 with 1 and at 0.32 with 0.7, so the heart grows from 0.94 to 1 and then
  // to about 0.98.
  const size = 0.94 + 0.06 * beat(time);
  for (const [x, ahead, r] of [
    [-37, 0.1, 7.5],
    [36.5, 0.6, 9],
  ] as const) {
    // Each small heart rises once in a loop, half a loop apart from the other. Its size is 0 at
    // the bottom and at the top, so the jump back down isn't seen. Drawn before the large heart,
    // they pass behind it.
    const up = part(time, ahead, 0.999);
    bit(g, 'heart', PINK, x + 3 * swing(up), between(8, -40, up), r * once(up, 0, 1, 0.4), 12 * swing(up));
  }
  at(g, { y: 4, sx: size, sy: size, turn: 2.5 * swing(time) }, () => {
    puff(g, heart(39), ROSE, 10);
    glow(g, '#fff', 0.85, { x: -21, y: -23, rx: 11, ry: 6.5, turn: -35 });
    cheeks(g, { y: 3, apart: 22, colour: '#8E0F3A', strength: 0.4 });
    arches(g, { y: -7, apart: 14, size: 6.6 });
    mouth(g, { y: 6, w: 8, smile: 5, open: 8 });
  });
};

const laugh: Drawing = (g, time) => {
  const shake = swing(time, 4);
  // The turn runs from -12 to -2, so the head rocks around a tilt and never stands upright.
  at(g, { x: 4.5, y: 44 + 0.8 * shake, turn: -7 + 5 * swing(time) }, () => {
    at(g, { y: -41, ...pressed(0.012 * shake) }, () => {
      head(g, clay('#FFD166', '#F0781E'), 41);
      cheeks(g, { y: 6, apart: 27, strength: 0.55 });
      arches(g, { y: -9, apart: 16, size: 7.6, lift: 9 });
      mouth(g, { y: 4, w: 17, smile: 8, open: 21 + 1.5 * shake, teeth: true });
      for (const side of [-1, 1]) {
        // The tears fall twice in a loop on each side. The sides are half a fall apart, so they
        // take turns.
        const run = part(time * 2, side > 0 ? 0.5 : 0, 0.999);
        drop(g, side * between(28, 37, run), between(-4, 11, run ** 1.4), 6 * once(run, 0, 1, 0.35), -38 * side);
      }
    });
  });
};

const wow: Drawing = (g, time) => {
  const gasp = once(time, 0.08, 0.8, 0.45);
  const tone = clay('#7DD3FC');
  at(g, { y: 46 - 3 * gasp, ...pressed(-0.035 * gasp) }, () => {
    at(g, { y: -39 }, () => {
      head(g, tone, 39);
      cheeks(g, { y: 9, apart: 26, strength: 0.45 });
      // The whites come before `eyes`, which paints the pupils over them. Both rise by `gasp`, so
      // the pupils stay centred.
      g.fillStyle = '#fff';
      for (const eye of [-1, 1]) g.fill(oval(14.5 * eye, -7 - gasp, 9 + gasp, 10 + 1.6 * gasp));
      // The blink waits until 0.93, when the gasp, which ends at 0.88, is over.
      eyes(g, { size: 6.4 + 0.4 * gasp, apart: 14.5, y: -7 - gasp, open: 1 - once(time, 0.93, 0.07) });
      brows(g, { y: -22 - 4 * gasp, apart: 15, length: 6 });
      roundMouth(g, 0, 17, between(4.5, 7.5, gasp), between(4, 10, gasp));
      for (const side of [-1, 1]) mitt(g, tone, side * between(32, 28, gasp), between(27, 19, gasp), 24 * side, 10);
    });
  });
};

const sad: Drawing = (g, time) => {
  const sob = swing(time, 2);
  at(g, { y: 45, turn: -2, ...pressed(0.012 * sob) }, () => {
    at(g, { y: -41 }, () => {
      head(g, clay('#8DB4F7'), 41);
      cheeks(g, { y: 10, apart: 26, strength: 0.35 });
      eyes(g, { size: 9.5, apart: 15, y: -3, look: [0, 0.5], open: 1 - once(time, 0.86, 0.1) });
      brows(g, { y: -18 - 0.6 * sob, apart: 15, inner: -4, length: 6.5, width: 3.4 });
      mouth(g, { y: 20, w: 9, smile: -9 - sob });
      const run = part(time, 0, 0.999);
      // Squaring the smoothed run lets the tear swell before it falls: at 0.25 it has its full
      // size of 7.5 but has moved only from 8 to about 8.6, and at 0.5 it is at 13.75.
      drop(g, 17 + 4 * run, between(8, 31, smooth(run) ** 2), 7.5 * once(run, 0, 1, 0.5));
    });
  });
};

const hug: Drawing = (g, time) => {
  const squeeze = once(time, 0.1, 0.75, 0.3);
  const tone = clay('#FFB08F', '#E5533F');
  at(g, { y: 46, turn: 4 * swing(time), ...pressed(0.03 * squeeze) }, () => {
    at(g, { y: -39 }, () => {
      head(g, tone, 39);
      cheeks(g, { y: 0, apart: 26, size: 9.5, strength: 0.65 });
      arches(g, { y: -11, apart: 15 });
      mouth(g, { y: 0, w: 7, smile: 6 });
      // Drawn between the head and the arms, so that the arms lie over the heart. It grows
      // narrower by the same `squeeze` that brings them in from 17 to 12.5.
      at(g, { y: 23, sx: 1 - 0.07 * squeeze, sy: 1 + 0.02 * squeeze }, () => {
        shadeUnder(g, heart(19));
        puff(g, heart(19), ROSE, 5.5);
        glow(g, '#fff', 0.85, { x: -9, y: -10, rx: 5, ry: 3, turn: -35 });
      });
      for (const side of [-1, 1]) {
        const x = between(17, 12.5, squeeze) * side;
        at(g, { x, y: 26, turn: -side * between(52, 62, squeeze) }, () => {
          shadeUnder(g, oval(0, 0, 7, 14));
          puff(g, oval(0, 0, 7, 14), tone, 3.4);
        });
      }
    });
  });
};

const gotit: Drawing = (g, time) => {
  // The second nod begins at 0.27, just where the first ends, so the sum stays within 0 and 1.
  const nod = once(time, 0.05, 0.22) + once(time, 0.27, 0.22);
  const wink = once(time, 0.05, 0.6, 0.6);
  at(g, { x: -4, y: 42 + 2.5 * nod, ...pressed(0.02 * nod) }, () => {
    at(g, { y: -40 }, () => {
      head(g, clay('#63DCCB'), 39);
      at(g, { y: 2.5 * nod }, () => {
        cheeks(g, { y: 8, colour: '#FF7F96', strength: 0.7 });
        brows(g, { y: -19, apart: 14 });
        g.save();
        // `eyes` draws a pair, so each half of the face is clipped to get a single eye. Without
        // `restore` the clip would also cut off what is drawn next.
        g.clip(outline('M-50 -50H0V50H-50Z'));
        eyes(g, { size: 8.6, y: -4 });
        g.restore();
        // At a wink of 0.5 the eye is 1 - 1.7 * 0.5 = 0.15 open, where `eyes` has already turned
        // it into a line. The arch takes over from there, so no open eye jumps shut.
        if (wink > 0.5) line(g, 'M8 -3Q15 -10 22 -3', INK, 3.8);
        else {
          g.save();
          g.clip(outline('M50 -50H0V50H50Z'));
          eyes(g, { size: 8.6, y: -4, open: 1 - 1.7 * wink });
          g.restore();
        }
        mouth(g, { y: 12, x: -1, w: 10, smile: 8 });
      });
    });
  });
  const pop = 1 + 0.12 * once(time, 0.08, 0.4);
  // Outside the body's `at`, so the badge doesn't nod along; it swells by up to 12% during the
  // nods instead.
  at(g, { x: 28, y: 27, sx: pop, sy: pop }, () => {
    shadeUnder(g, oval(0, 0, 18));
    puff(g, oval(0, 0, 18), MINT, 5);
    line(g, 'M-8 0.5L-2.2 6.5L8.5 -6', '#fff', 5.4);
  });
};

const FLAME =
  'M3 -46C6 -31 30 -22 31 8C32 31 17 45 0 45C-18 45 -32 32 -31 11C-30 -4 -21 -11 -18 -24C-11 -21 -9 -15 -8 -10C-1 -18 4 -30 3 -46Z';

const fire: Drawing = (g, time) => {
  const flicker = swing(time, 2);
  const lean = swing(time);
  g.save();
  g.translate(0, 46);
  // Shears and stretches the flame about its foot, which the two `translate` calls put at the
  // origin and back. The shift grows with the height: the tip, 91 above the foot, moves by about
  // 6.4 at full lean, the foot not at all.
  g.transform(1 - 0.02 * flicker, 0, 0.07 * lean, 1 + 0.04 * flicker, 0, 0);
  g.translate(0, -45);
  puff(g, outline(FLAME), { light: '#FFC36B', base: '#FF7A2F', deep: '#C81E3A' }, 10);
  // The inner flame shares the foot of the outer one and shrinks while that one stretches, so the
  // two flicker against each other.
  at(g, { y: 45, sx: 0.72 + 0.02 * flicker, sy: 0.62 - 0.05 * flicker }, () => {
    g.translate(0, -45);
    puff(g, outline(FLAME), { light: '#FFFBD6', base: '#FFD24A', deep: '#FF9A2E' }, 8);
  });
  g.restore();
  at(g, { x: 0.8 * lean, y: 20 }, () => {
    cheeks(g, { y: 6, apart: 18, size: 6.5, strength: 0.6 });
    eyes(g, { apart: 10.5, y: -3, size: 7, open: 1 - once(time, 0.6, 0.12) });
    mouth(g, { y: 7, w: 7, smile: 5, open: 7 });
  });
  for (const [x, ahead, size] of [
    [-30, 0.2, 3.4],
    [27, 0.7, 4],
  ] as const) {
    // A rise takes 0.85 of the loop. For the rest `part` gives 0, the size is 0 too, and `bit`
    // draws nothing.
    const up = part(time, ahead, 0.85);
    bit(g, 'spark', GOLD, x + 3 * swing(up, 1), between(-4, -40, up), size * once(up, 0, 1, 0.3), 90 * up);
  }
};

const thanks: Drawing = (g, time) => {
  const bow = once(time, 0.1, 0.7, 0.35);
  const tone = clay('#F7A6C8');
  const hands = clay('#FFD0E2');
  at(g, { y: 45, ...pressed(0.035 * bow) }, () => {
    at(g, { y: -39 + 2 * bow }, () => {
      head(g, tone, 39);
      // The face slides down further than the head, which makes the round head seem to tilt
      // forward.
      at(g, { y: 4 * bow }, () => {
        cheeks(g, { y: -3, apart: 25, strength: 0.6 });
        eyes(g, { open: 0, size: 8.6, y: -14, apart: 15 });
        mouth(g, { y: -5, w: 6.5, smile: 6 });
      });
      // `-2 * bow` cancels the head's own way down, so the hands stay where they are while the
      // head bows to them.
      at(g, { y: 21 - 2 * bow, sx: 0.9, sy: 0.9 }, () => {
        const palms = outline('M-13 16C-14 4 -9 -14 -2.5 -18Q0 -19.5 2.5 -18C9 -14 14 4 13 16Z');
        shadeUnder(g, palms);
        for (const side of [-1, 1]) {
          // One half of the hands is drawn and then mirrored; its straight edge at 0.4 leaves a
          // narrow gap in the middle, where `palms` shows no fill of its own.
          at(g, { sx: side }, () =>
            puff(g, outline('M0.4 16V-16C0.4 -19 3.4 -19 4.6 -16C8 -8 9 -6 12 -3C15 1 14 9 12 16Z'), hands, 3),
          );
          at(g, { x: 7 * side, y: 17, turn: -8 * side }, () =>
            puff(g, outline('M-8 -3Q0 -5 8 -3V5Q0 8 -8 5Z'), VIOLET, 2.5),
          );
        }
      });
    });
  });
  for (const side of [-1, 1]) {
    // The left spark starts 0.15 of a loop before the right one. Their size goes from 3 to 9, so
    // neither vanishes.
    const twinkle = once(time, side > 0 ? 0.3 : 0.15, 0.6);
    bit(g, 'spark', GOLD, 40 * side, -30 - 4 * twinkle, 3 + 6 * twinkle, 30 * twinkle * side);
  }
};

const party: Drawing = (g, time) => {
  const sway = swing(time);
  // The two blows run from 0.1 to 0.52 and from 0.58 to 0.94. They must not overlap, or the sum
  // would pass 1 and stretch the paper too far.
  const blow = once(time, 0.1, 0.42, 0.4) + once(time, 0.58, 0.36, 0.4);
  const colours = [ROSE, GOLD, MINT, VIOLET, SKY];
  for (const [index, place] of [-41, 38, -26, 27, 42, -36, 14, -42, 34, -15, 22, 41].entries()) {
    // `part` wraps the offsets, so they may exceed 1: index 3 gives 1.11, which counts as 0.11.
    // This scatters the pieces over the height. They are drawn first and fall behind the head.
    const fall = part(time, index * 0.37, 0.999);
    const x = place + 3 * swing(fall, 1, index / 3);
    const size = once(fall, 0, 1, 0.7);
    at(g, { x, y: between(-48, 46, fall), turn: 360 * fall + 50 * index, sx: size, sy: size }, () => {
      const piece = index % 2 ? oval(0, 0, 2.8) : outline('M-3.4 -2H3.4V2H-3.4Z');
      puff(g, piece, colours[index % colours.length] ?? ROSE, 1);
    });
  }
  at(g, { x: -3, y: 46, turn: 5 * sway }, () => {
    at(g, { y: -34 }, () => {
      head(g, clay('#FFC9A3', '#E8704A'), 33);
      at(g, { x: -4, y: -27, turn: -9 }, () => {
        const hat = outline('M-17 3L-1.5 -26Q0 -28 1.5 -26L17 3Q0 9 -17 3Z');
        puff(g, hat, VIOLET, 4.5);
        g.save();
        g.clip(hat);
        line(g, 'M-16 -8L14 -14M-18 3L18 -4', '#FFD75E', 3.6);
        // Ends the clip that keeps the stripes on the hat, before the bobble, which reaches beyond
        // the hat's tip.
        g.restore();
        puff(g, oval(0, -27, 5), ROSE, 2.4);
      });
      cheeks(g, { y: 6, apart: 20, size: 7, strength: 0.6 });
      arches(g, { y: -5, apart: 12, size: 5.6 });
      at(g, { x: 4, y: 11, turn: -8 }, () => {
        const reach = between(9, 30, blow);
        puff(g, outline(`M5 -3.4L${reach} -4.6V4.6L5 3.4Z`), ROSE, 2);
        // The roll gets smaller as the paper unrolls. Its centre is at `4.6 - curl`, so its lower
        // edge stays level with the paper's: fully blown, it spans -4.6 to 4.6, just the width of
        // the paper's end.
        const curl = between(6.5, 4.6, blow);
        puff(g, oval(reach, 4.6 - curl, curl), ROSE, 2);
        puff(g, outline('M-2 -2.6L7 -4V4L-2 2.6Z'), GOLD, 1.6);
      });
    });
  });
};

/** A fist with its thumb up. */
function thumb(g: Canvas, tone: Tone) {
  shadeUnder(g, outline('M-11 -5H-7V-20H6V-5H12V18H-11Z'));
  // The thumb comes before the fist, which covers its lower end.
  at(g, { x: -1, y: -9, turn: 12 }, () =>
    puff(g, outline('M-6 10C-7 0 -6 -9 -3 -12A5.6 5.6 0 0 1 6 -8C7 0 7 6 6 10Z'), tone, 3),
  );
  puff(
    g,
    outline('M-11 -2Q-11 -5 -7 -5H10A5 5 0 0 1 12 4.2A5 5 0 0 1 11 11.5A4.6 4.6 0 0 1 7 18H-6Q-11 18 -11 13Z'),
    tone,
    4,
  );
  line(g, 'M4 4.4H11.5M4 11.4H10.5', tone.deep, 1.8);
}

const okay: Drawing = (g, time) => {
  const up = once(time, 0.08, 0.6, 0.45);
  at(g, { x: -5, y: 44, turn: 3 * up }, () => {
    at(g, { y: -39 }, () => {
      head(g, clay('#B9A1FB'), 39);
      cheeks(g, { y: 7, strength: 0.5 });
      eyes(g, { size: 8.4, y: -5, open: 1 - once(time, 0.78, 0.12) });
      mouth(g, { y: 11, w: 10, smile: 8 });
    });
  });
  // Drawn apart from the body, so the hand moves on its own path; it rises by 5, straightens and
  // grows, all by the same `up`.
  at(g, { x: 27, y: between(25, 20, up), turn: between(10, -4, up), sx: 1.15 + 0.08 * up, sy: 1.15 + 0.08 * up }, () =>
    thumb(g, clay('#CDBBFF')),
  );
};

const homesafe: Drawing = (g, time) => {
  const breath = swing(time);
  for (const ahead of [0, 0.5]) {
    // The two hearts are half a loop apart. They start at -24, just above the chimney, whose top
    // is at 46 - 66 = -20.
    const up = part(time, ahead, 0.999);
    bit(g, 'heart', ROSE, 24 + 4 * swing(up, 1), between(-24, -46, up), 6.5 * once(up, 0, 1, 0.3), 10 * swing(up, 1));
  }
  at(g, { y: 46, ...pressed(-0.018 * breath) }, () => {
    puff(g, outline('M17 -66H29V-44H17Z'), clay('#C98A6B'), 3);
    puff(g, outline('M-32 -46H32V-6Q32 0 26 0H-26Q-32 0 -32 -6Z'), CREAM, 7);
    // Drawn after the chimney and the wall, so that the roof covers the foot of the one and the
    // upper edge of the other.
    puff(g, outline('M-4.5 -80Q0 -84 4.5 -80L42 -47Q46 -41 39 -39H-39Q-46 -41 -42 -47Z'), ROSE, 7);
    at(g, { y: -20 }, () => {
      cheeks(g, { y: 5, apart: 21, size: 7.5, strength: 0.55 });
      eyes(g, { apart: 12.5, y: -5, size: 7, open: 1 - once(time, 0.45, 0.1) });
      mouth(g, { y: 6, w: 8, smile: 6.5 });
    });
    puff(g, heart(7, 0, -57), GOLD, 2.4);
  });
};

/** The right part of a heart, which leans on the left one. */
const LEANING = outline('M-1 -30C3 -40 18 -48 44 -40V42H-2C6 30 -9 18 -8 2C-7 -12 -4 -18 -1 -30Z');

const couple: Drawing = (g, time) => {
  const size = 0.95 + 0.05 * beat(time);
  const lean = swing(time);
  at(g, { y: 4, sx: size, sy: size }, () => {
    const whole = heart(43);
    puff(g, whole, ROSE, 10);
    shine(g, 40);
    g.save();
    g.clip(whole);
    // Comes before the second clip, which would cut off the shade where it falls on the left part.
    shadeUnder(g, LEANING);
    g.clip(LEANING);
    // Fills the whole heart again, though the clips let only the right part through: so its
    // shading follows the rim of the heart and not the seam.
    puff(g, whole, VIOLET, 10);
    glow(g, '#fff', 0.8, { x: 13, y: -27, rx: 9, ry: 5.5, turn: -36 });
    g.restore();
    for (const side of [-1, 1]) {
      // `lean` runs from -1 to 1 and `between` doesn't stop at its ends, so each face is 22 from
      // the middle at -1 and 19 at 1. Meanwhile one goes up as the other goes down.
      at(g, { x: between(20.5, 19, lean) * side, y: -10 + (side * lean) / 2, turn: -(9 + 3 * lean) * side }, () => {
        cheeks(g, { apart: 10.5, y: 6, size: 5, colour: '#FF9DB5', strength: 0.75 });
        arches(g, { apart: 8, y: -1, size: 4.6, lift: 6.4 });
        mouth(g, { y: 7, w: 4.8, smile: 4.4 });
      });
    }
  });
  // Stands outside the scaled `at` and answers the beat more strongly: at its peak it is 3 higher
  // and its size goes from 7 to 8.5.
  bit(g, 'heart', GOLD, 0, -33 - 3 * beat(time), 7 + 1.5 * beat(time));
};

/**
 * The offsets mostly fall where a movement is held: `wow` begins at 0.4, within the gasp that is
 * full from 0.3 to 0.66. Whoever changes the timing of a drawing has to check its offset too.
 */
export const reactions = {
  love: from(0.3, love),
  laugh: from(0.35, laugh),
  wow: from(0.4, wow),
  sad: from(0.5, sad),
  hug: from(0.5, hug),
  gotit: from(0.35, gotit),
  fire,
  thanks: from(0.45, thanks),
  party: from(0.35, party),
  okay: from(0.4, okay),
  homesafe: from(0.25, homesafe),
  couple: from(0.35, couple),
};
