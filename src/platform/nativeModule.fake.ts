/**
 * A native module for tests. It answers with the functions in `answers`, which a test may replace or delete at any
 * time (a deleted one is missing from the module), writes down every call, and sends events when told to.
 */
export function fakeNativeModule<Module extends object>(name: string, answers: Partial<Module>) {
  const calls: { method: string; args: unknown[] }[] = [];
  const listeners = new Map<string, Set<(event: unknown) => void>>();

  function addListener(event: string, listener: (event: unknown) => void) {
    const heard = listeners.get(event) ?? new Set();
    listeners.set(event, heard.add(listener));
    return { remove: () => void heard.delete(listener) };
  }

  const module = new Proxy(answers, {
    get(current, method) {
      if (method === 'addListener') return addListener;
      const answer: unknown = Reflect.get(current, method);
      if (typeof answer !== 'function') return answer;
      return (...args: unknown[]): unknown => {
        calls.push({ method: String(method), args });
        return answer(...args);
      };
    },
  }) as Module;

  return {
    module,
    answers,
    calls,
    /** Sends an event as the native side would. */
    send(event: string, data: unknown = {}) {
      for (const listener of listeners.get(event) ?? []) listener(data);
    },
    /** Lets the app find the module by its name, until the returned function is called. */
    install() {
      const modules = (globalThis.velmoraNativeModules ??= {});
      modules[name] = module;
      return () => void delete modules[name];
    },
  };
}
