/**
 * One list gives both the type and its check at runtime.
 */
const SHELL_TABS = ['sky', 'signals', 'us', 'you', 'shared'] as const;

export type ShellTab = (typeof SHELL_TABS)[number];

export const isShellTab = (name: string): name is ShellTab => (SHELL_TABS as readonly string[]).includes(name);
