/*
 * Builds the native side of Expo's packages out of their own Kotlin sources. `readLinkedModules`
 * asks the autolinking tool what an Android build would hold and reads the definition of each
 * module. `createExpo` makes objects from these: a call is first checked against what Kotlin
 * takes, then answered. A module is made when it is first asked for and kept from then on. A
 * refusal is both noted and thrown.
 */
import { execFile } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { type Definition, readModule, readTypes, type Types, withoutComments } from './kotlin';
import type { Device } from './device';
import { refusalOf } from './refusal';
import { EventEmitter, SharedObject } from './sharedObject';
import type { Tasks } from './tasks';

type Linked = Definition & { types: Types };
type Members = Record<string, unknown>;
/** The functions, values and classes of each module. */
export type Answers = Record<string, Members>;

const LINKER = 'node_modules/expo-modules-autolinking/bin/expo-modules-autolinking.js';

/** The modules that a build for Android would hold, by name. */
export async function readLinkedModules(): Promise<Map<string, Linked>> {
  const command = [LINKER, 'resolve', '--platform', 'android', '--json'];
  const { stdout } = await promisify(execFile)(process.execPath, command);
  type Project = { sourceDir: string; modules: { classifier: string }[] };
  const { modules: packages }: { modules: { projects: Project[] }[] } = JSON.parse(stdout);
  const found = new Map<string, Linked>();
  for (const { sourceDir, modules } of packages.flatMap(({ projects }) => projects)) {
    // Packages without a module are left out before their folder is read, as `readdirSync` throws
    // when there is none.
    if (modules.length === 0) continue;
    const folder = join(sourceDir, 'src/main');
    const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.kt'));
    const sources = files.map((file) => withoutComments(readFileSync(join(folder, file), 'utf8')));
    // Taken from all files of the project together, so a module can use a type that another file
    // declares.
    const types = readTypes(sources);
    for (const { classifier } of modules) {
      // The dots of a classifier become folders: 'a.b.VideoModule' is looked for as
      // 'a/b/VideoModule.kt'. If no file fits, the index is -1 and an empty source is read.
      const at = files.findIndex((file) => file.endsWith(`${classifier.replaceAll('.', '/')}.kt`));
      const definition = readModule(sources[at] ?? '');
      // A module that doesn't name itself is called after its class without the ending:
      // 'a.b.VideoModule' gives 'Video'.
      const name = definition.name ?? /(\w+?)(Module)?$/.exec(classifier)?.[1] ?? classifier;
      found.set(name, { ...definition, types });
    }
  }
  return found;
}

/**
 * What Expo's packages find on a phone. Every function takes just what its Kotlin side takes. It answers what `answers`
 * has for it, or else `silence`.
 */
export function createExpo(
  { note, lend }: Tasks,
  linked: Map<string, Linked>,
  answers: Answers,
  silence: unknown,
  ownModules: Device['ownModules'],
) {
  function check(label: string, takes: string[], args: unknown[], types: Types) {
    const refusal = refusalOf(takes, args, types);
    if (!refusal) return;
    const error = Object.assign(new Error(`The phone refuses ${label}: ${refusal}`), { code: 'ERR_ARGUMENT_CAST' });
    note(error);
    throw error;
  }

  /**
   * Puts the defined functions in place. Where one has a Sync and an Async form, its answer stands once, without that
   * ending.
   */
  function fill(homeOf: (isStatic: boolean) => object, { methods }: Definition, label: string, types: Types) {
    for (const [name, { takes, isAsync, isStatic }] of Object.entries(methods)) {
      const home = homeOf(isStatic);
      // Has to be read before `Reflect.set` below puts the checked function in the same place. For
      // `execAsync` and `execSync` alike it falls back to `exec`.
      const answer: unknown = Reflect.get(home, name) ?? Reflect.get(home, name.replace(/A?[Ss]ync$/, ''));
      function call(this: unknown, ...args: unknown[]): unknown {
        check(`${label}.${name}`, takes, args, types);
        // `this` is handed on, so an answer can use its own object, as `fetchUpdateAsync` does to
        // emit. Whatever a function returns counts, even undefined; `silence` is only for names
        // without one.
        return typeof answer === 'function' ? Reflect.apply(answer, this, args) : silence;
      }
      // Being async, it turns a refusal into a rejected promise, where `call` would throw at once.
      async function callLater(this: unknown, ...args: unknown[]) {
        return call.apply(this, args);
      }
      Reflect.set(home, name, lend(isAsync ? callLater : call));
    }
  }

  // The default class is made anew for each call. Otherwise the methods of all classes would land
  // on one prototype.
  function classOf(definition: Definition, label: string, types: Types, Answering = class extends SharedObject {}) {
    fill((isStatic) => (isStatic ? Answering : Answering.prototype), definition, label, types);
    return new Proxy(Answering, {
      construct(target, args, newTarget) {
        check(`new ${label}`, definition.constructorTakes, args, types);
        // `newTarget` keeps the prototype of a class that extends this one.
        return Reflect.construct(target, args, newTarget);
      },
    });
  }

  function moduleOf(name: string) {
    const definition = linked.get(name);
    if (!definition) {
      const own = Object.entries(ownModules[name] ?? {}).map(([method, work]) => [method, lend(work)]);
      // Without functions of its own the module is undefined, which is how the app sees that it
      // isn't there.
      return own.length > 0 ? Object.assign(new EventEmitter(), Object.fromEntries(own)) : undefined;
    }
    const members: Members = { __expo_module_name__: name, ...answers[name] };
    const module = Object.assign(new EventEmitter(), members);
    fill(() => module, definition, name, definition.types);
    for (const [inner, itsDefinition] of Object.entries(definition.classes)) {
      const answering = members[inner] as typeof SharedObject | undefined;
      Reflect.set(module, inner, classOf(itsDefinition, inner, definition.types, answering));
    }
    return module;
  }

  const modules = new Map<PropertyKey, ReturnType<typeof moduleOf>>();
  function moduleNamed(name: PropertyKey) {
    // Asks with `has`, since undefined is an answer worth keeping too. A module of the app's own
    // must therefore be in `ownModules` before it is first asked for.
    if (!modules.has(name)) modules.set(name, moduleOf(String(name)));
    return modules.get(name);
  }
  const expo = {
    EventEmitter,
    SharedObject,
    SharedRef: SharedObject,
    NativeModule: EventEmitter,
    uuidv4: randomUUID,
    getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    modules: new Proxy({}, { get: (_, name) => moduleNamed(name) }),
  };
  return { expo, moduleNamed };
}
