import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { report } from '@/backend/client/report';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import type { AudioRoute } from '@/platform/sound/audioRoutes';
import { useStore } from '@/store';
import { Button } from '@/ui/classic/Button';
import { useCalls } from '../CallContext';
import { bluetoothHeadset } from '../phone/telecom';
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
  if (!state) return null;
  const { routes } = state;
  const choices: AudioRoute[] = routes.length > 0 ? routeChoices(routes) : ['earpiece', 'speaker'];

  function choose(route: AudioRoute) {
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
              onPress={() => choose(route)}
            />
          );
        })}
      </View>
      {headset && !routes.includes('bluetooth') && (
        <AllowHeadset name={headset} onAllowed={onClose} onMessage={setMessage} />
      )}
      <Message>{message}</Message>
    </CallSheet>
  );
}

/** The name of the connected Bluetooth headset. The phone doesn't tell when one comes. */
function useHeadset(): string | null {
  const [name, setName] = useState(bluetoothHeadset);
  useEffect(() => {
    const timer = setInterval(() => setName(bluetoothHeadset()), LOOK_EVERY_MS);
    return () => clearInterval(timer);
  }, []);
  return name;
}

const REFUSED = {
  refused: "Bluetooth wasn't allowed. The phone and the speaker still work.",
  none: 'No Bluetooth headset is connected now.',
};

type AllowProps = { name: string; onAllowed: () => void; onMessage: (message: string) => void };

/** Goes with the headset, but what it had to say stays. */
function AllowHeadset({ name, onAllowed, onMessage }: AllowProps) {
  const { c } = useTheme();
  const { allowBluetooth } = useCalls();
  const [isBusy, setBusy] = useState(false);

  async function allow() {
    setBusy(true);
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

  return (
    <>
      <Text variant="body.sm" color={c['text.body']}>
        {name} is connected. To use it for calls, Velmora needs permission to connect to Bluetooth devices.
      </Text>
      <Button label={isBusy ? 'Connecting…' : `Use ${name}`} disabled={isBusy} onPress={() => void allow()} />
    </>
  );
}

/** What became of the last press. It is there from the start, for screen readers only hear what changes. */
export function Message({ children }: { children: string }) {
  return (
    <Text variant="body.sm" color={useTheme().c['text.body']} aria-live="polite">
      {children}
    </Text>
  );
}
