/*
 * Registers tasks with the system. An error wins over data and becomes a failed `Delivery`;
 * headless work is registered as a provider that returns `run`.
 */
import { defineTask } from 'expo-task-manager';
import { AppRegistry } from 'react-native';
import type { Tasks } from './tasks.types';

export const tasks: Tasks = {
  defineBackground: (name, run) =>
    defineTask(name, ({ data, error }) => run(error ? { ok: false, message: error.message } : { ok: true, data })),
  defineHeadless: (name, run) => AppRegistry.registerHeadlessTask(name, () => run),
};
