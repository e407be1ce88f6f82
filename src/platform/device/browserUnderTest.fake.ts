import { cdp } from 'vitest/browser';

type Send = (method: string, parameters?: object) => Promise<Record<string, unknown>>;

/** Sends a command to the browser that runs the test, as its developer tools would. */
export const command: Send = (method, parameters) => (cdp() as unknown as { send: Send }).send(method, parameters);

/** Answers the browser's question for a permission, as the user would. "prompt" leaves it open. */
export async function answerPermission(name: string, setting: 'granted' | 'denied' | 'prompt') {
  const { browserContextId } = (await command('Target.getTargetInfo')).targetInfo as { browserContextId: string };
  await command('Browser.setPermission', { permission: { name }, setting, browserContextId });
}
