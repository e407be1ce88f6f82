import { releaseCallAwake } from '@/backend/push/ringTasks';
import { fieldsOf, oneOf } from '@/backend/models/fields';
import { hearPhone, tellPhone } from './nativeCall';

type CallService = {
  title: string;
  /** A line on how the call stands. */
  text: string;
  /** When it connected (ms), 0 before that. */
  since: number;
  colour?: string | null;
};

/** Shows the notice of the running call, or brings it up to date. */
export function showCallService({ title, text, since, colour }: CallService): void {
  tellPhone('callWindow.start', (phone) => phone.startCall(title, text, since, colour ?? ''));
}

export function stopCallService(): void {
  tellPhone('callWindow.stop', (phone) => phone.stopCall());
}

/** Whether leaving the app turns the call into a small window, and that window's shape. */
export function setWindow(armed: boolean, video: boolean, aspect: { width: number; height: number }): void {
  tellPhone('callWindow.set', (phone) => phone.setWindow(armed, video, aspect.width, aspect.height));
}

type WindowClock = {
  /** When the call connected (ms). */
  since?: number;
  /** Shown in place of a running clock. */
  word?: string;
};

export function setWindowClock(clock: WindowClock | null, colour: string, pageColour: string): void {
  tellPhone('callWindow.clock', (phone) =>
    phone.setWindowClock?.(clock?.since ?? 0, clock?.word ?? '', colour, pageColour),
  );
}

/** The buttons of the small window. Answers the release. */
export function onWindowAction(handler: (action: 'hangup' | 'camera') => void): () => void {
  return hearPhone('onAction', (event) => {
    const action = oneOf(['hangup', 'camera'], fieldsOf(event).action);
    if (action) handler(action);
  });
}

/** Keeps the scripts running behind other apps while a call rings or runs. */
export function keepJsAwake(on: boolean): void {
  if (!on) releaseCallAwake();
  tellPhone('callWindow.awake', (phone) => phone.keepJsAwake?.(on));
}
