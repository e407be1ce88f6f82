/*
 * Checks that inLine puts isolating marks around right-to-left names where other words share the
 * line, and leaves other text alone.
 */
import { createElement, Fragment, type ReactNode } from 'react';
import { expect, it } from 'vitest';
import { inLine } from './leftToRight';

/**
 * The children go in as one array, so inLine finds an array in the props and treats each string as
 * a part.
 */
const fragment = (...children: ReactNode[]) => createElement(Fragment, {}, children);

// A name alone stays bare, but as one part of several it is wrapped, because its neighbours share
// its line.
it.each<[what: string, children: ReactNode, shown: ReactNode]>([
  ['an English sentence', 'Noor has answered.', 'Noor has answered.'],
  ['a name by itself', 'نور الهدى', 'نور الهدى'],
  ['one with figures behind it', 'نور الهدى · 365 km', '\u2068نور الهدى\u2069 · 365 km'],
  ['an emoji in its colours', 'Noor \u2764\uFE0F you', 'Noor \u2764\uFE0F you'],
  ['one that begins a sentence', ['نور', ' has answered.'], ['\u2068نور\u2069', ' has answered.']],
  ['one in a title of several parts', fragment('نور', ' asks.'), fragment('\u2068نور\u2069', ' asks.')],
])('keeps a line in order around a name that is written from the right: %s', (_, children, shown) => {
  expect(inLine(children)).toEqual(shown);
});
