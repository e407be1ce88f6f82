import { readFileSync } from 'node:fs';
import { withoutComments } from './kotlin';

type Work = (...args: never[]) => unknown;

const isText = (value: unknown) => typeof value === 'string';
const isNumber = (value: unknown) => typeof value === 'number';
const isList = (value: unknown) => Array.isArray(value);

/** What scripts may give for Java's types. Only classes take nothing. */
const TAKES: Record<string, (value: unknown) => boolean> = {
  boolean: (value) => typeof value === 'boolean',
  int: isNumber,
  double: isNumber,
  String: (value) => isText(value) || value === null,
  ReadableMap: (value) => (typeof value === 'object' && !isList(value)) || value === undefined,
  ReadableArray: (value) => isList(value) || value === null,
  Callback: (value) => typeof value === 'function',
};

/**
 * A module of a package that is made as React Native's own, from its Java class. Each function refuses what its Java
 * doesn't take, and answers what `answers` has for it.
 */
export function javaModule(file: string, answers: Record<string, Work>): Record<string, Work> {
  const source = withoutComments(readFileSync(`node_modules/${file}`, 'utf8'));
  const methods = source.matchAll(/@ReactMethod(?:\([^)]*\))?\s+public \S+ (\w+)\(([^)]*)\)/g);
  return Object.fromEntries(
    Array.from(methods, ([, name = '', parameters = '']) => {
      const types = parameters.split(',').flatMap((parameter) => /(\w+)\s+\w+\s*$/.exec(parameter)?.[1] ?? []);
      const takes = types.filter((type) => type !== 'Promise');
      const work = (...args: unknown[]) => {
        const isTaken = args.length === takes.length && args.every((value, i) => TAKES[takes[i] ?? '']?.(value));
        if (!isTaken) throw new Error(`The phone refuses ${name}: ${args.map(String).join()} for ${takes.join()}`);
        return (answers[name] as ((...given: unknown[]) => unknown) | undefined)?.(...args);
      };
      return [name, types.length > takes.length ? async (...args: unknown[]) => work(...args) : work];
    }),
  );
}
