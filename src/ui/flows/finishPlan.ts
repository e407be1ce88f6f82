import { isShellTab } from '@/ui/dev2/tabBar/shellTab';

const HOME = '/sky';

/** What is read of the navigation's state. */
export type StackState = { key?: string; index?: number; routes: readonly StackRoute[] };
type StackRoute = { name: string; params?: object; state?: StackState };

/** A screen of the root stack: its route's name and the address that it shows. */
export type StackEntry = { name: string; path: string };

/** What becomes of the root stack, in this order. */
export type FinishPlan = {
  /** How many screens close. */
  pop: number;
  /** Takes the place of the screen then on top. */
  replace?: string;
  push?: string;
  tab?: string;
  /** For the screen that ends on top. */
  params?: Record<string, string>;
};

/** The state of the root stack, which the router wraps. */
export function rootStack(state: StackState): StackState {
  const [only, ...others] = state.routes;
  const isWrap = only?.name === '__root' && others.length === 0 && only.state?.routes.length;
  return isWrap && only.state ? rootStack(only.state) : state;
}

/** The root stack up to the screen in front, lowest first. */
export function stackOf(state: StackState): StackEntry[] {
  const { routes, index = routes.length - 1 } = rootStack(state);
  return routes.slice(0, index + 1).map((route) => ({ name: route.name, path: routePath(route) }));
}

export function routePath({ name, params = {}, state }: StackRoute): string {
  if (name === '(shell)') return state ? `/${state.routes[state.index ?? 0]?.name ?? ''}` : HOME;
  const values = params as Record<string, unknown>;
  const segments = name.split('/').map((segment) => {
    if (/^\(.*\)$/.test(segment) || segment === 'index' || segment === '_layout') return '';
    const parameter = /^\[(?:\.\.\.)?(.+)\]$/.exec(segment)?.[1];
    if (parameter === undefined) return segment;
    const value = values[parameter] ?? '';
    return Array.isArray(value) ? value.join('/') : String(value);
  });
  return `/${segments.filter(Boolean).join('/')}`;
}

/** How to leave a flow so that going back never leads into it again. Without a target it ends where it began. */
export function planFinish(stack: StackEntry[], target: string | null, flow: readonly string[]): FinishPlan {
  const rest = stack.findLastIndex(({ name }) => !flow.includes(name)) + 1;
  const run = stack.length - rest;
  const pop = Math.max(0, run - 1);
  if (target === null) {
    if (rest > 0) return { pop: run };
    return run > 0 ? { pop, replace: HOME } : { pop: 0 };
  }

  const path = pathOf(target);
  const isTab = isShellTab(path.slice(1));
  const found = stack.findLastIndex((entry) => (entry.name === '(shell)' ? isTab : entry.path === path));
  const match = stack[found];
  if (match) {
    const params = queryOf(target);
    return {
      pop: stack.length - 1 - found,
      ...(match.name === '(shell)' && match.path !== path && { tab: path }),
      ...(Object.keys(params).length > 0 && { params }),
    };
  }
  const isWholeStack = rest === 0 && run > 0;
  return isWholeStack && !isTab ? { pop, replace: HOME, push: target } : { pop, replace: target };
}

export function pathOf(target: string): string {
  const [path = ''] = target.split(/[?#]/, 1);
  const trimmed = path.length > 1 ? path.replace(/\/+$/, '') : path;
  return trimmed.startsWith('/') ? trimmed : `/${trimmed}`;
}

export function queryOf(target: string): Record<string, string> {
  const query = /\?([^#]*)/.exec(target)?.[1] ?? '';
  const pairs = query.split('&').map((piece) => {
    const [name = '', value = ''] = piece.split('=').map(decoded);
    return [name, value] as const;
  });
  return Object.fromEntries(pairs.filter(([name]) => name));
}

/** A text with a broken escape stays as it is: a flow must end whatever its target says. */
function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
