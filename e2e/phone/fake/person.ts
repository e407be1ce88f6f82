import { setTimeout as wait } from 'node:timers/promises';
import type { Gestures } from './gestures';
import type { Screen, View } from './screen';

const PATIENCE_MS = 20_000;
/** The screen has come to rest when nothing new was drawn for so long. */
const REST_MS = 150;

const textOf = ({ type, props, children }: View): string =>
  type === 'RCTRawText' ? String(props.text) : children.map(textOf).join('');

function isCalled(view: View, label: string | RegExp) {
  const { accessibilityLabel, placeholder } = view.props;
  const names = [accessibilityLabel, placeholder, view.type === 'RCTText' && textOf(view)];
  return names.some((name) =>
    typeof label === 'string' ? name === label : typeof name === 'string' && label.test(name),
  );
}

/** What a person sees of the app, and does with it. Whoever wants to press something waits until it is there. */
export function createPerson(screen: Screen, gestures: Gestures, tell: (event: string, body: unknown) => void) {
  /** The texts on the screen, from top to bottom. */
  const texts = () => {
    const views = screen.visible().filter(({ type }) => type === 'RCTText');
    return views.map(textOf).filter(Boolean);
  };

  async function until<Found>(look: () => Found, what: string): Promise<NonNullable<Found>> {
    for (const end = performance.now() + PATIENCE_MS; performance.now() < end; await wait(20)) {
      const found = look();
      if (found) return found;
    }
    throw new Error(`There is no ${what}. On the screen: ${texts().join(' | ') || 'nothing'}`);
  }

  const isAtRest = () => performance.now() - screen.drawnAt() > REST_MS;

  /** Waits for what comes of the last step. */
  async function rest() {
    await wait(REST_MS);
    await until(isAtRest, 'rest');
  }

  /** The innermost view with this label, placeholder or text, once the screen is at rest. */
  const find = (label: string | RegExp) =>
    until(() => (isAtRest() ? screen.visible().findLast((view) => isCalled(view, label)) : null), `“${label}”`);

  return {
    texts,
    /** Waits for a text that holds these words. */
    see: (words: string) => until(() => texts().find((text) => text.includes(words)), `“${words}”`),

    async press(label: string | RegExp) {
      const view = await find(label);
      const touch = () => ({ identifier: 0, target: view.tag, pageX: 9, pageY: 9, timestamp: performance.now() });
      const down = touch();
      screen.send(view, 'topTouchStart', { ...down, touches: [down], changedTouches: [down] });
      await wait(50);
      const up = touch();
      screen.send(view, 'topTouchEnd', { ...up, touches: [], changedTouches: [up] });
    },

    async type(label: string, text: string) {
      const view = await find(label);
      screen.send(view, 'topFocus');
      screen.send(view, 'topChange', { text, eventCount: 1 });
    },

    /** Drags a finger up or down, by that many points, over everything on the screen that follows one. */
    async drag(points: number) {
      await rest();
      if (!(await gestures.drag(new Set(screen.visible().map(({ tag }) => tag)), points))) {
        throw new Error('Nothing on the screen follows a finger');
      }
    },

    /** Puts the app into the background, or takes it to the front again. */
    async turnTo(state: 'background' | 'active') {
      tell('appStateDidChange', { app_state: state });
      await rest();
    },

    /** Presses the phone's own back button. */
    back() {
      tell('hardwareBackPress', null);
      return rest();
    },

    /** Opens the app at an address, as a link does. */
    follow(link: string) {
      tell('url', { url: link });
      return rest();
    },
  };
}
