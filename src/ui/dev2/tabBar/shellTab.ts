export const SHELL_TABS = ['sky', 'signals', 'us', 'you', 'shared'] as const;

export type ShellTab = (typeof SHELL_TABS)[number];
