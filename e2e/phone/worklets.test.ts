/*
 * Checks that the worklets under `src` use no name that is missing on the interface thread. Files
 * that mention worklets go through the Babel plugin, the text of each worklet is cut out of the
 * output and parsed again, and its free names are compared with those of a fresh realm and a short
 * list of additions.
 */
import { parseSync, transformSync, traverse, type types } from '@babel/core';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { createRealm } from './fake/realm';

/** What the interface thread has beside the engine's own names. */
const TIMERS = ['Timeout', 'Interval'].flatMap((kind) => [`set${kind}`, `clear${kind}`]);
const ADDED = ['arguments', 'console', 'global', 'performance', 'queueMicrotask', 'requestAnimationFrame', '_WORKLET'];
const known = new Set([...Object.getOwnPropertyNames(createRealm().global), ...TIMERS, ...ADDED]);

/** The source of a file's worklets, as the phone gets it. */
function workletsOf(file: string, source: string) {
  const output = transformSync(source, {
    filename: file,
    configFile: false,
    babelrc: false,
    presets: [['@babel/preset-typescript', { onlyRemoveTypeImports: true }]],
    plugins: ['react-native-worklets/plugin'],
    parserOpts: { plugins: ['jsx'] },
  });
  // Matches a whole string literal, stepping over escaped pairs such as \" so that a quote within
  // the code does not end it. `JSON.parse` then undoes the escapes.
  const found = output?.code?.matchAll(/_init_data = \{\s*code: ("(?:[^"\\]|\\.)*")/g) ?? [];
  return Array.from(found, ([, text = '""']): string => JSON.parse(text));
}

function unknownNames(worklet: string) {
  let names: string[] = [];
  // The brackets make the function an expression, which may lack a name. The line break keeps a
  // comment at the end of the worklet from swallowing the closing bracket.
  traverse(parseSync(`(${worklet}\n)`, { configFile: false, babelrc: false }) as types.File, {
    // `scope.globals` holds the names that are used but declared nowhere in the worklet.
    Program: ({ scope }) => void (names = Object.keys(scope.globals)),
  });
  return names.filter((name) => !known.has(name));
}

it('lets worklets use only names that they find on the interface thread, which gets them as text', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((name) => /(^|\/)[^./]*\.tsx?$/.test(name)) // no tests, fakes or forms for the browser
    .map((name) => join('src', name));
  const missing = files.flatMap((file) => {
    const source = readFileSync(file, 'utf8');
    if (!/worklet|reanimated|gesture-handler/.test(source)) return [];
    return workletsOf(file, source).flatMap((worklet) => {
      // Takes the part before the first underscore: `function scroll_aTsx1(` gives `scroll`. An
      // empty name falls back too, hence `||`.
      const name = /^function (\w*?)_\w+\(/.exec(worklet)?.[1] || 'a worklet';
      return unknownNames(worklet).map((unknown) => `${file}: ${name} does not find ${unknown}`);
    });
  });
  expect(missing).toEqual([]);
});
