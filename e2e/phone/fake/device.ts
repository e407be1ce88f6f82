import type { Database } from './sqlite';

export type Device = ReturnType<typeof createDevice>;

/** What outlives the app on a phone. */
export function createDevice() {
  const permissions = new Map<string, string>();
  const permission = (name: string) => permissions.get(name) ?? 'undetermined';
  return {
    secrets: new Map<string, string>(),
    databases: new Map<string, Database>(),
    /** The app's tasks that run for a push. */
    pushTasks: new Set<string>(),
    permission,
    /** Its owner allows whatever the app asks for. */
    ask(name: string) {
      permissions.set(name, 'granted');
      return permission(name);
    },
  };
}
