import type {} from '@vitest/browser-playwright';
import axe, { type NodeResult } from 'axe-core';
import { type ComponentType, type ReactNode, useEffect } from 'react';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { prefersReducedMotion } from '@/design/motion/reducedMotion';
import { show } from './stage';

/** Inks that the design itself holds close to their ground, on all grounds or on one. */
const closeInks = [
  '#8e8592', // the weakest ink of the light theme
  '#fb923c', // warnings, the same in both themes
  '#8e8b8e on #ffffff', // the name above a field, at half strength
  '#ffffff on #ef4444', // the button that ends a call
  '#6b6170 on #dbd4d5', // the cards of the light couples room are grey in every accent: muted text,
  '#2f5fa8 on #d9d3d4', // the accent in ocean
  '#a8324a on #dcd4d6', // and in garnet,
  '#dc2626 on #dbd4d5', // what destroys
  '#b4344d on #dbd4d5', // and whose turn it is
  '#8294b0 on #1c2e4a', // the weakest ink of the dark couples room in ocean, on a card
  '#8294b0 on #1f3351', // and on a chosen one
];

/** A picture can except what is meant in it and in the others of its file. */
type Look = ComponentType & {
  /** Of controls whose name leaves out some of the words on them. */
  shortNames?: RegExp;
  /** As in "#ffffff on #ef4444". */
  closeInks?: RegExp;
};

const media = (theme: string, motion: string) =>
  cdp().send('Emulation.setEmulatedMedia', {
    features: [
      { name: 'prefers-color-scheme', value: theme },
      { name: 'prefers-reduced-motion', value: motion },
    ],
  });
/** What can't be seen is laid out all the same, which is all that a check reads, but never painted. */
function paint(isPainted: boolean) {
  const frame = window.frameElement as HTMLElement | null;
  if (frame) frame.style.opacity = isPainted ? '' : '0';
}
const pause = (ms: number) => new Promise((done) => setTimeout(done, ms));

/** Makes a test of every picture in a file: it shows nothing that keeps anybody out. */
export function checkLooks(looks: Record<string, Look>) {
  beforeAll(async () => {
    await page.viewport(390, 2000); // the contrast of what is scrolled out of sight can't be told
    paint(false);
    await media('light', 'reduce');
    await vi.waitUntil(prefersReducedMotion);
  });
  afterAll(() => {
    paint(true);
    return media('', '');
  });

  it.each(Object.entries(looks))('%s keeps nobody out', async (_, Look) => {
    await media('light', 'reduce');
    const { promise: drawn, resolve: tell } = Promise.withResolvers<void>();
    const release = show(
      <Told tell={tell}>
        <Look />
      </Told>,
    );
    await drawn;
    await pause(50); // what asks for its size is drawn anew
    const light = await lastingFaults(looks, ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa']);
    await media('dark', 'reduce');
    await new Promise(requestAnimationFrame); // the page hears of it with its next frame
    await pause(20);
    const dark = await lastingFaults(looks, ['color-contrast']); // all else is the same in both themes
    release();
    expect(light, 'light').toEqual([]);
    expect(dark, 'dark').toEqual([]);
  });
}

/** Tells when what it holds has been drawn. */
function Told({ tell, children }: { tell: () => void; children: ReactNode }) {
  useEffect(tell, [tell]);
  return children;
}

/** A busy machine draws some of a picture late, which is no fault. */
async function lastingFaults(looks: Record<string, Look>, rules: string[]): Promise<string[]> {
  if ((await faultsOf(looks, rules)).length === 0) return [];
  await pause(500);
  return faultsOf(looks, rules);
}

async function faultsOf(looks: Record<string, Look>, rules: string[]): Promise<string[]> {
  const { violations } = await axe.run({
    runOnly: rules,
    rules: rules.length > 1 ? { 'label-content-name-mismatch': { enabled: true } } : {},
    resultTypes: ['violations'],
    elementRef: true,
  });
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) =>
      nodes
        .filter((node) => !isMeant(id, node, Object.values(looks)))
        .map((node) => `${id}, ${node.failureSummary} ${node.html}`),
    );
}

function isMeant(rule: string, { element, any }: NodeResult, looks: Look[]): boolean {
  if (!element) return false;
  if (rule === 'color-contrast') {
    const { fgColor = '', bgColor } = (any[0]?.data ?? {}) as Record<string, string>;
    const pair = `${fgColor} on ${bgColor}`;
    const isClose = closeInks.includes(fgColor) || closeInks.includes(pair);
    return isClose || isDimmed(element) || looks.some((look) => look.closeInks?.test(pair));
  }
  if (rule === 'label-content-name-mismatch') {
    const name = element.ariaLabel ?? '';
    return saysAll(name, element.innerText) || looks.some((look) => look.shortNames?.test(name));
  }
  return false;
}

/** What can't be used now is dimmed as a whole. */
function isDimmed(element: Element): boolean {
  for (let at: Element | null = element; at; at = at.parentElement) if (+getComputedStyle(at).opacity < 1) return true;
  return false;
}

/** Whether a name holds every word that is seen. Initials and figures have words of their own in it. */
function saysAll(name: string, seen: string): boolean {
  const words = seen.toLowerCase().match(/\p{L}{2,}/gu) ?? [];
  return words.every((word) => name.toLowerCase().includes(word));
}
