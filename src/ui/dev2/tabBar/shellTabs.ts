import { isShellTab, type ShellTab } from './shellTab';

export const DEFAULT_TAB: ShellTab = 'sky';

/** The last tab that the user stood on. The couples' space leaves for it, so it doesn't count itself. */
let last: ShellTab | null = null;

export const lastTab = () => last;

const rememberTab = (before: ShellTab | null, name: string): ShellTab | null =>
  isShellTab(name) && name !== 'us' ? name : before;

export function noteTabFocus(name: string) {
  last = rememberTab(last, name);
}

export function forgetTab() {
  last = null;
}

/** Where back leads from the couples tab. */
export const couplesExitTab = (before: ShellTab | null): ShellTab =>
  before === null || before === 'us' ? DEFAULT_TAB : before;

/** Where back leads from the couple's room. */
export const roomBack = (canGoBack: boolean) =>
  canGoBack ? ({ kind: 'back' } as const) : ({ kind: 'tab', tab: DEFAULT_TAB } as const);
