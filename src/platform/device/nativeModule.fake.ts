import { createListeners } from '@/listeners';

/**
 * A native module for tests. It answers with the functions in `answers`, which a test may replace or delete at any
 * time (a deleted one is missing from the module), writes down every call, and sends events when told to.
 */
export function fakeNativeModule<Module extends object>(name: string, answers: Partial<Module>) {
  const calls: { method: string; args: unknown[] }[] = [];
  const listeners = createListeners<[event: string, data: unknown]>();

  function addListener(event: string, listener: (data: unknown) => void) {
    const remove = listeners.add((sent, data) => {
      if (sent === event) listener(data);
    });
    return { remove };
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
      listeners.tell(event, data);
    },
    /** Lets the app find the module by its name, until the returned function is called. */
    install() {
      const modules = (globalThis.velmoraNativeModules ??= {});
      modules[name] = module;
      return () => void delete modules[name];
    },
  };
}
