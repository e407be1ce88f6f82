/*
 * Pins down how a flow ends without running a router: the plans made from a stack, the reading of
 * a navigation state into such a stack, and the taking apart of addresses. The stacks are written
 * as addresses, lowest first, and the flows come from the real `FLOWS`, so a change to that table
 * can change the plans expected here.
 */
import { expect, it } from 'vitest';
import { type FinishPlan, pathOf, planFinish, queryOf, routePath, type StackEntry, stackOf } from './finishPlan';
import { FLOWS, type FlowName } from './flows';

/** A stack by its addresses; those of tabs stand for the shell. */
const stackFrom = (paths: string): StackEntry[] =>
  paths.split(' ').flatMap((path) => {
    if (!path) return [];
    if (['/sky', '/you'].includes(path)) return { name: '(shell)', path };
    // Apart from threads, an address without its slash is the route's name, as `FLOWS` lists it:
    // '/new/name' gives 'new/name'.
    return { name: path.startsWith('/thread/') ? 'thread/[id]' : path.slice(1), path };
  });

// In the first row three flow screens lie on the shell: two close and the target replaces the
// third. In the third row the flow is the whole stack, so home goes in beneath the target, unless
// the target is a tab itself. '/settings' is not in the flow, so nothing closes, but the target
// still replaces it.
it.each<[stack: string, flow: FlowName, target: string | null, plan: FinishPlan]>([
  ['/sky /send /new/name /new/invite', 'startCircle', '/thread/R', { pop: 2, replace: '/thread/R' }],
  ['/sky /send /new/name /new/invite', 'startCircle', null, { pop: 3 }],
  ['/new/name /new/invite', 'startCircle', '/thread/R', { pop: 1, replace: '/sky', push: '/thread/R' }],
  ['/new/name /new/invite', 'startCircle', null, { pop: 1, replace: '/sky' }],
  ['/new/name /new/invite', 'startCircle', '/you', { pop: 1, replace: '/you' }],
  ['/sky /couples', 'couples', '/you', { pop: 1, tab: '/you' }],
  ['/you /couples', 'couples', '/you', { pop: 1 }],
  ['/sky /thread/R /people', 'addPerson', '/thread/R', { pop: 1 }],
  ['/sky /thread/R /people', 'addPerson', '/thread/R/?at=7#end', { pop: 1, params: { at: '7' } }],
  ['/sky /people', 'addPerson', '/thread/R?at=7', { pop: 0, replace: '/thread/R?at=7' }],
  ['/sky /settings', 'addPerson', '/thread/R', { pop: 0, replace: '/thread/R' }],
  ['', 'join', null, { pop: 0 }],
  ['', 'join', '/members/C', { pop: 0, replace: '/members/C' }],
])('%s, ending %s at %s', (stack, flow, target, plan) => {
  expect(planFinish(stackFrom(stack), target, FLOWS[flow])).toEqual(plan);
});

it('reads the stack up to the screen in front, out of the wrap that the router puts around it', () => {
  const shell = { name: '(shell)', state: { index: 1, routes: [{ name: 'sky' }, { name: 'you' }] } };
  const thread = { name: 'thread/[id]', params: { id: 42 } };
  // The viewer lies above index 1 and is left out of the stack.
  const root = { index: 1, routes: [shell, thread, { name: 'viewer' }] };
  const stack = [
    { name: '(shell)', path: '/you' },
    { name: 'thread/[id]', path: '/thread/42' },
  ];
  expect(stackOf(root)).toEqual(stack);
  expect(stackOf({ routes: [{ name: '__root', state: root }] })).toEqual(stack);
});

// A shell without state counts as home, groups in brackets and parameters without a value add no
// segment, and a list is joined by slashes.
it.each([
  [{ name: '(shell)' }, '/sky'],
  [{ name: 'index' }, '/'],
  [{ name: '(some)/thread/[id]' }, '/thread'],
  [{ name: 'files/[...path]', params: { path: ['a', 'b'] } }, '/files/a/b'],
])('gives %o the address %s', (route, path) => {
  expect(routePath(route)).toBe(path);
});

it('takes targets apart, also those with a broken escape', () => {
  expect(['sky', '/thread/7/', '/', '/a?b=/c/', 'a#b'].map(pathOf)).toEqual(['/sky', '/thread/7', '/', '/a', '/a']);
  // Pieces without a name drop out, and of '5=6' only the 5 stays. Name and value are decoded
  // apart, so 'f%' stays as it is while '%41' becomes 'A'.
  expect(queryOf('/a?b=1%202&&c&=4&d=5=6&e=100%&f%=%41#g=7')).toEqual({
    b: '1 2',
    c: '',
    d: '5',
    e: '100%',
    'f%': 'A',
  });
});
