/*
 * Draws eight faces, each as a function of a moment in a loop from 0 to 1, and offers them by name
 * in `feelings`, which page.ts joins with the reactions and samples frame by frame. A drawing
 * works its whole pose out of `time` and keeps nothing between calls, so frames may be drawn in
 * any order. To make the end of a loop meet its beginning, movements run a whole number of times
 * within it. Bodies are nested in `at` calls with the outer origin at the foot, so that squashing
 * and leaning leave the foot in place. What is drawn later covers what came before.
 */
import { feelingColour } from '../../src/design/tokens/dev2People';
import { INK, at, clay, line, outline, oval, puff, star } from './brush';
import { arches, bit, brows, cheeks, drop, eyes, head, mouth, roundMouth, squeezed } from './face';
import { type Drawing, between, from, once, part, pressed, smooth, swing } from './moves';
import { BLOSSOM, CLOUD, GOLD, LEAF, VIOLET } from './tones';

/**
 * The base colour comes from the design tokens, so a change made there reaches the drawing as
 * well. Only some feelings name a `deep` of their own.
 */
const skin = (feeling: string, deep?: string) => clay(feelingColour(feeling, 'dark').dot, deep);

const calm: Drawing = (g, time) => {
  const breath = swing(time);
  at(g, { y: 47, ...pressed(-0.028 * breath) }, () => {
    at(g, { y: -38 }, () => {
      // The sprout trails the breath by 0.12 of a loop, so it bends after the body has moved; its
      // two leaves turn opposite ways.
      at(g, { y: -36, turn: 5 * swing(time, 1, -0.12) }, () => {
        line(g, 'M0 3Q1 -4 0 -8', LEAF.deep, 3.4);
        at(g, { y: -7, turn: 6 * breath }, () => puff(g, outline('M0 1C2 -9 11 -12 20 -9C17 0 9 4 0 1Z'), LEAF, 3.5));
        at(g, { y: -7, turn: -6 * breath }, () =>
          puff(g, outline('M0 1C-2 -7 -9 -9 -16 -7C-14 1 -7 4 0 1Z'), LEAF, 3.5),
        );
      });
      head(g, skin('calm'), 38);
      cheeks(g, { y: 7, colour: '#FF7F96', strength: 0.7 });
      at(g, { y: 0.8 * breath }, () => {
        eyes(g, { open: 0, size: 9, apart: 15, y: -4 });
        mouth(g, { w: 8, smile: 7, y: 12 });
      });
    });
  });
};

const restless: Drawing = (g, time) => {
  const side = swing(time);
  const hop = Math.abs(swing(time, 1, 0.25));
  const tone = skin('restless', '#E8582E');
  for (const foot of [-1, 1]) {
    // Only the foot away from the lean lifts: with `side` at 1 the left one (-1) gets 1 and rises
    // by 7, while the right one gets -1, which is cut to 0.
    const lift = Math.max(0, foot * -side);
    at(g, { x: 13 * foot + 3 * side, y: 43 - 7 * lift, turn: -14 * foot * lift }, () =>
      puff(g, oval(0, 0, 9, 5.5), clay('#E8843C'), 3),
    );
  }
  at(g, { x: 5 * side, y: 38 - 3 * (1 - hop), turn: 9 * side }, () => {
    at(g, { y: -36 }, () => {
      at(g, { y: -35, turn: -22 * swing(time, 1, -0.1) }, () =>
        line(g, 'M0 4C-1 -3 -5 -6 -1 -9C4 -12 8 -6 3 -5', tone.deep, 3.6),
      );
      head(g, tone, 36);
      cheeks(g, { y: 8, colour: '#E8432E', strength: 0.4 });
      // Steepened and cut off, the swing makes the eyes dart: beyond 0.3125 either way the share
      // is already 0 or 1, so the look rests at one side and then crosses quickly.
      const look = between(-1, 1, smooth(Math.min(1, Math.max(0, 0.5 + 1.6 * swing(time, 1, 0.08)))));
      eyes(g, { size: 8.6, look: [look, -0.3], open: 1 - once(time, 0.42, 0.12) });
      brows(g, { inner: -2.2, y: -20 + 1.5 * swing(time, 2) });
      const w = 1.6 * swing(time, 2, 0.1);
      // Each `T` mirrors the control point before it, so moving the first one by `w` bends the
      // whole wave.
      line(g, `M-11 12Q-7.5 ${7 + w} -4 12T3.5 12T11 12`, INK, 3.6);
    });
  });
};

const sensitive: Drawing = (g, time) => {
  const breath = swing(time);
  at(g, { y: 45, turn: 2.5 * breath, ...pressed(0.012 * breath) }, () => {
    at(g, { y: -41 }, () => {
      head(g, skin('sensitive'), 41);
      at(g, { x: 25, y: -29, turn: 20 + 7 * swing(time, 1, 0.2) }, () => {
        for (let petal = 0; petal < 5; petal++) {
          at(g, { turn: 72 * petal }, () => puff(g, oval(0, -7.6, 5.6, 6.4), BLOSSOM, 3));
        }
        puff(g, oval(0, 0, 4.4), GOLD, 2);
      });
      cheeks(g, { y: 12, apart: 25, size: 10, strength: 0.6 });
      const shine = 0.25 * swing(time, 3);
      eyes(g, { size: 12, apart: 15.5, y: -2, look: [0.35 * shine, -0.25], open: 1 - once(time, 0.72, 0.08) });
      g.fillStyle = 'rgb(190 225 255 / 0.75)';
      for (const eye of [-1, 1]) {
        // The wet rim is left out while the eye is shut or nearly so, or it would hang below a
        // closed lid.
        if (once(time, 0.72, 0.08) < 0.3) g.fill(oval(15.5 * eye + shine, 6, 5 + shine, 2));
      }
      brows(g, { inner: -3, y: -21, apart: 15 });
      mouth(g, { y: 18, w: 4.5 + 0.4 * shine, smile: 3.5 + 2 * shine });
    });
  });
};

const low: Drawing = (g, time) => {
  const sigh = once(time, 0.15, 0.7);
  at(g, { y: 47, ...pressed(0.04 * sigh) }, () => {
    at(g, { y: -31 }, () => {
      head(g, skin('low'), 32);
      cheeks(g, { apart: 19, y: 9, size: 6.5, colour: '#7A6BD8', strength: 0.45 });
      // Once `sigh` passes 0.28 the eyes are less than 0.55 open, and `eyes` then leaves out their
      // gleam.
      eyes(g, { apart: 12, y: 0, size: 7, open: 0.62 - 0.25 * sigh, look: [0, 0.8] });
      brows(g, { apart: 12.5, y: -9 + sigh, inner: -2.6, length: 5 });
      mouth(g, { y: 15, w: 6.5, smile: -5 });
    });
  });
  for (const [x, ahead, length] of [
    [-35, 0, 1.2],
    [34, 0.5, 1.2],
    [-27, 0.62, 1],
    [27, 0.12, 1],
  ] as const) {
    // Two falls in each loop, a whole number, so that the rain joins up at the end. Raised to 1.5,
    // a fall gathers speed: at 0.25 the drop is at -20 + 50 * 0.125 = -13.75. Its size is 0 at
    // both ends, which hides the jump back to the top.
    const fall = part(time * 2, ahead, 0.999);
    drop(g, x, between(-20, 30, fall ** 1.5), 3 * length * once(fall, 0, 1, 0.6));
  }
  at(g, { x: 2.5 * swing(time), y: -30 + swing(time, 1, 0.2) }, () => {
    const cloud = outline(
      'M-25 13C-36 13 -38 -2 -27 -4C-27 -14 -14 -18 -8 -11C-3 -20 14 -19 16 -7C27 -10 36 -1 32 7C30 12 26 13 22 13Z',
    );
    puff(g, cloud, CLOUD, 7);
  });
};

const tired: Drawing = (g, time) => {
  const yawn = once(time, 0.2, 0.55, 0.35);
  const nod = swing(time, 1, -0.1);
  at(g, { y: 46, turn: 2 * nod, ...pressed(-0.03 * yawn) }, () => {
    at(g, { y: -37 }, () => {
      head(g, skin('tired', '#575073'), 37);
      cheeks(g, { y: 11, strength: 0.32 });
      for (const eye of [-1, 1]) {
        // Mirrored for the left eye, so that the lid slopes down to the outside on both. The
        // gleam's `-2 * eye` undoes the mirror and keeps it on the left of each eye.
        at(g, { x: 14.5 * eye, y: -2, sx: eye }, () => {
          const lid = between(-2.5, 4, yawn);
          const below = outline(`M-12 ${lid - 1}L12 ${lid + 2.5}V20H-12Z`);
          g.save();
          g.clip(below);
          g.fillStyle = INK;
          g.fill(oval(0, 0, 6.8, 8));
          g.fillStyle = '#fff';
          if (yawn < 0.6) g.fill(oval(-2 * eye, 2, 1.9, 1.7));
          g.restore();
          line(g, `M-8 ${lid - 0.4}Q0 ${lid + 3 * yawn} 8.4 ${lid + 2}`, INK, 3.4);
        });
      }
      // The line gives way to the round mouth while that is still small, about 4.5 by 2.2 at 0.12,
      // so that the change is slight.
      if (yawn < 0.12) mouth(g, { y: 14, w: 5, smile: 2.5 });
      else roundMouth(g, 0, 16 + yawn, 4 + 4 * yawn, 1 + 10 * yawn);
      at(g, { y: -19, turn: -4 }, () => {
        const droop = 3 * swing(time, 1, 0.1);
        puff(
          g,
          outline(`M-30 -1C-26 -24 2 -30 22 -22C36 -17 42 ${-4 + droop} 41 ${10 + droop}C32 4 30 -2 28 -2Z`),
          VIOLET,
          6,
        );
        puff(g, outline('M-31 -5Q0 -16 31 -5A4.6 4.6 0 0 1 29 4Q0 -6 -29 4A4.6 4.6 0 0 1 -31 -5Z'), CLOUD, 3);
        puff(g, oval(41, 13 + droop, 6), CLOUD, 3);
      });
    });
  });
};

const excited: Drawing = (g, time) => {
  const hop = Math.abs(swing(time));
  // Counts only near the ground, while `hop` is under 0.3125: the body is 6% wider at the landing
  // and 3% slimmer at the top.
  const land = Math.max(0, 1 - 3.2 * hop);
  at(g, { y: 47 - 9 * hop, turn: 3 * swing(time, 1), ...pressed(0.06 * land - 0.03 * hop) }, () => {
    at(g, { y: -37 }, () => {
      head(g, skin('excited', '#F08A24'), 37);
      cheeks(g, { y: 8, apart: 25 });
      for (const eye of [-1, 1]) {
        at(g, { x: 14.5 * eye, y: -7, turn: 8 * eye, sx: 1 + 0.1 * hop, sy: 1 + 0.1 * hop }, () =>
          puff(g, star(11.5), VIOLET, 2.6),
        );
      }
      mouth(g, { y: 10, w: 13, smile: 7, open: 13 + 3 * hop, teeth: true });
    });
  });
  for (const [x, y, size, ahead] of [
    [-41, -30, 7, 0],
    [41, -34, 8, 0.5],
    [43, 8, 5, 0.25],
    [-44, 14, 5, 0.75],
  ] as const) {
    bit(g, 'spark', GOLD, x, y, size * (0.78 + 0.3 * swing(time, 1, ahead)), 20 * swing(time, 1, ahead));
  }
};

const stressed: Drawing = (g, time) => {
  const shake = swing(time, 5);
  const strain = 0.5 + 0.5 * swing(time, 1);
  at(g, { x: 0.9 * shake, y: 47, ...pressed(0.02 * strain) }, () => {
    at(g, { y: -35 }, () => {
      head(g, skin('stressed'), 35);
      cheeks(g, { y: 7, colour: '#D4213D', strength: 0.35 + 0.25 * strain });
      squeezed(g, { y: -5, size: 5.6 });
      // A positive `inner` lowers the ends near the nose into a frown; a negative one, as in
      // `low`, raises them into worry.
      brows(g, { y: -15, inner: 3, apart: 15, width: 3.4 });
      const teeth = outline('M-12 8.5Q0 6.5 12 8.5Q14.5 13 12 17.5Q0 19.5 -12 17.5Q-14.5 13 -12 8.5Z');
      g.fillStyle = '#FFF8F2';
      g.fill(teeth);
      line(g, 'M-12 13L-8 11.5L-4 14.5L0 11.5L4 14.5L8 11.5L12 13', INK, 2);
      // Drawn after the zigzag, the rim covers its two ends.
      line(g, teeth, INK, 3);
    });
  });
  at(g, { y: -33, turn: 9 * swing(time, 1, 0.25), sx: 1 + 0.06 * strain, sy: 1 + 0.06 * strain }, () => {
    const tangle =
      'M-20 6C-26 -8 -8 -15 0 -8C9 0 -4 9 -9 2C-14 -6 4 -17 13 -9C22 -1 10 9 4 4C-3 -3 12 -12 20 -4C25 1 22 7 18 8';
    // The same path twice, wide and dark, then narrow and light, leaves a dark rim of 1.2 on
    // either side.
    line(g, tangle, '#7A3FA8', 4.6);
    line(g, tangle, '#B583E0', 2.2);
  });
};

const happy: Drawing = (g, time) => {
  const sway = swing(time);
  at(g, { y: 44, turn: 6 * sway, ...pressed(0.02 * swing(time, 2, 0.25)) }, () => {
    at(g, { y: -42 }, () => {
      head(g, skin('happy', '#F08A24'), 42);
      cheeks(g, { y: 7, apart: 28, size: 10, strength: 0.6 });
      arches(g, { y: -5, apart: 16, size: 7.2, lift: 9 });
      mouth(g, { y: 9, w: 14, smile: 8, open: 14 + 1.5 * swing(time, 2) });
    });
  });
};

/**
 * Together with those of `reactions`, the names must cover `LiveEmojiName`, which page.ts checks
 * by type; for a name in both, the reaction would win there. An offset moves the first frame and
 * leaves the movement as it is: `tired` begins at 0.5, in the middle of its held yawn.
 */
export const feelings = {
  calm,
  restless: from(0.25, restless),
  sensitive,
  low: from(0.1, low),
  tired: from(0.5, tired),
  excited: from(0.2, excited),
  stressed,
  happy: from(0.1, happy),
};
