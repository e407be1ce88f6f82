/*
 * Lets the user pick the output for a call's sound, and asks for Bluetooth permission where a
 * headset may be there that calls can't use yet. The call state supplies the routes, and a pick
 * goes back through the call's own setters and closes the sheet. Beside that, the headset's name
 * is polled while the sheet is open, and whether Bluetooth is allowed is asked once. The extra
 * Bluetooth row and the button below the list lead to the same request, whose refusal or failure
 * ends up in the message at the foot.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { report, reported } from '@/backend/client/report';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import type { AudioRoute } from '@/platform/sound/audioRoutes';
import { useStore } from '@/store';
import { Button } from '@/ui/classic/Button';
import { useCalls } from '../CallContext';
import { bluetoothHeadset, knowsHeadsets } from '../phone/telecom';
import type { CallState } from '../session/callState';
import { routeChoices, routeLabel } from '../session/media/routeChoices';
import { CallSheet, Row } from './CallSheet';
import { RouteGlyph } from './RouteGlyph';

const LOOK_EVERY_MS = 2_000;

/** Where the sound of the call goes now. */
export const routeNow = ({ route, speaker }: Pick<CallState, 'route' | 'speaker'>): AudioRoute =>
  route ?? (speaker ? 'speaker' : 'earpiece');

/** Chooses where the sound of the call goes. */
export function AudioSheet({ onClose }: { onClose: () => void }) {
  const { c } = useTheme();
  const calls = useCalls();
  const state = useStore(calls.state);
  const headset = useHeadset();
  const [message, setMessage] = useState('');
  const [isBusy, allow] = useAllowing(onClose, setMessage);
  const isHidden = useHiddenHeadsets();
  // Must stay below the hooks: React needs them in the same order on each render, also on the one
  // where the call state has become null.
  if (!state) return null;
  const { routes } = state;
  const present: AudioRoute[] = routes.length > 0 ? routeChoices(routes) : ['earpiece', 'speaker'];
  // Bluetooth is put first although the call can't switch to it yet, so that a press can ask for
  // it. With no routes and a hidden headset the rows are bluetooth, earpiece, speaker.
  const choices = isHidden && !present.includes('bluetooth') ? ['bluetooth' as const, ...present] : present;

  function choose(route: AudioRoute) {
    // Here the added Bluetooth row asks for permission, and the sheet stays open until the answer
    // is 'ok'.
    if (!present.includes(route)) return allow();
    // Without a list of routes the call knows just speaker or not, so 'earpiece' becomes
    // setSpeaker(false).
    if (routes.length > 0) calls.setRoute(route);
    else calls.setSpeaker(route === 'speaker');
    onClose();
  }

  return (
    <CallSheet title="Audio" onClose={onClose}>
      <View role="radiogroup" aria-label="Audio">
        {choices.map((route) => {
          const name = route === 'bluetooth' ? headset : null;
          return (
            <Row
              key={route}
              glyph={<RouteGlyph route={route} size={22} color={c['ink.on']} />}
              label={name ?? routeLabel(route)}
              hint={name ? routeLabel(route) : undefined}
              chosen={route === routeNow(state)}
              disabled={isBusy && route === 'bluetooth'}
              onPress={() => choose(route)}
            />
          );
        })}
      </View>
      {headset && !routes.includes('bluetooth') && (
        <>
          <Text variant="body.sm" color={c['text.body']}>
            {headset} is connected. To use it for calls, Velmora needs permission to connect to Bluetooth devices.
          </Text>
          <Button label={isBusy ? 'Connecting…' : `Use ${headset}`} disabled={isBusy} onPress={allow} />
        </>
      )}
      <Message>{message}</Message>
    </CallSheet>
  );
}

/** The name of the connected Bluetooth headset. The phone doesn't tell when one comes. */
function useHeadset(): string | null {
  // Passed as a function, so React calls it for the first render and the name is there before the
  // first look of the timer.
  const [name, setName] = useState(bluetoothHeadset);
  useEffect(() => {
    const timer = setInterval(() => setName(bluetoothHeadset()), LOOK_EVERY_MS);
    return () => clearInterval(timer);
  }, []);
  return name;
}

/**
 * Keyed by the answers other than 'ok', so that `allow` can look up the words with the answer
 * itself.
 */
const REFUSED = {
  refused: "Bluetooth wasn't allowed. The phone and the speaker still work.",
  none: 'No Bluetooth headset is connected now.',
};

/** Whether a headset may be there that the phone shows the app only once it may use it. */
function useHiddenHeadsets(): boolean {
  const { bluetoothAllowed } = useCalls();
  const [isHidden, setHidden] = useState(false);
  useEffect(() => {
    // Nothing is hidden in this case, so `isHidden` stays false and no Bluetooth row is added.
    if (knowsHeadsets()) return;
    bluetoothAllowed()
      .then((isAllowed) => setHidden(!isAllowed))
      .catch(reported('call.bluetooth'));
    // once for each sheet
  }, []);
  return isHidden;
}

/** Asks the user to let calls use Bluetooth. */
function useAllowing(onAllowed: () => void, onMessage: (message: string) => void): [isBusy: boolean, () => void] {
  const { allowBluetooth } = useCalls();
  const [isBusy, setBusy] = useState(false);

  async function allow() {
    setBusy(true);
    // Emptied first, so that the same refusal twice in a row is still a change that a screen
    // reader announces.
    onMessage('');
    try {
      const answer = await allowBluetooth();
      if (answer === 'ok') onAllowed();
      else onMessage(REFUSED[answer]);
    } catch (error) {
      report(error, 'call.bluetooth');
      onMessage("The headset didn't connect. Try again.");
    }
    setBusy(false);
  }

  return [isBusy, () => void allow()];
}

/** What became of the last press. It is there from the start, for screen readers only hear what changes. */
export function Message({ children }: { children: string }) {
  return (
    <Text variant="body.sm" color={useTheme().c['text.body']} aria-live="polite">
      {children}
    </Text>
  );
}
