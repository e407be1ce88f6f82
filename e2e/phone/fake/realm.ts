import { readFileSync } from 'node:fs';
import { constants, createContext, runInContext } from 'node:vm';

/** The first line names the engine's version, each other one an object and what the engine has there. */
const [version, ...lines] = readFileSync(new URL('hermes.txt', import.meta.url), 'utf8')
  .trim()
  .split('\n');
const EVERYWHERE = ['prototype', 'constructor', 'length', 'name', 'message', 'caller', 'arguments'];

/** What the list of the engine's names was made from. */
export const engineVersion = version;

/** Scripts of react-native-worklets that make values anew, which its native half calls. */
type Unpackers = Record<`__${'value' | 'synchronizable' | 'shareableHost' | 'shareableGuest'}Unpacker`, Work>;
type Work = (...args: unknown[]) => unknown;

export type Realm = ReturnType<typeof createRealm>;

/** A world of its own for scripts, without anything that Node has and the phone's engine has not. */
export function createRealm() {
  const global = createContext(constants.DONT_CONTEXTIFY) as typeof globalThis & Unpackers;
  const evaluate = (code: string, filename = 'native'): unknown => runInContext(code, global, { filename });
  for (const line of lines) {
    const [owner = '', ...names] = line.split(/: ?| /);
    const object = Object(evaluate(owner));
    const known = new Set([...EVERYWHERE, ...names]);
    for (const name of Object.getOwnPropertyNames(object)) if (!known.has(name)) Reflect.deleteProperty(object, name);
  }
  global.Error.stackTraceLimit = 20; // without it an error doesn't tell where it came from

  /** The value made of this realm's built-ins, because the app asks `instanceof`. What has a class of its own stays. */
  function own(value: unknown): unknown {
    if (value instanceof Error) {
      return Object.assign(new global.Error(value.message), 'code' in value && { code: value.code });
    }
    if (Array.isArray(value)) return global.Array.from(value, own);
    if (value instanceof Uint8Array) return global.Uint8Array.from(value);
    if (value instanceof ArrayBuffer) return global.Uint8Array.from(new Uint8Array(value)).buffer;
    if (typeof value !== 'object' || value === null || Object.getPrototypeOf(value) !== Object.prototype) return value;
    return global.Object.fromEntries(Object.entries(value).map(([key, part]) => [key, own(part)]));
  }

  class OwnTextEncoder extends TextEncoder {
    override encode(text?: string) {
      return global.Uint8Array.from(super.encode(text));
    }
  }
  Object.assign(global, { HermesInternal: own({ hasPromise: () => true }), TextEncoder: OwnTextEncoder, atob, btoa });
  return { global, evaluate, own };
}
