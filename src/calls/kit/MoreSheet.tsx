/*
 * Offers the two further actions of a voice call: choosing where its sound goes, and sharing the
 * screen. Both rows follow the live call state, so hint, glyph and label change while the sheet is
 * open. The first action is left to the parent, the second goes straight to the call.
 */
import { useTheme } from '@/design/theme/ThemeContext';
import { useStore } from '@/store';
import { IconScreen } from '@/ui/classic/icons';
import { useCalls } from '../CallContext';
import { routeLabel } from '../session/media/routeChoices';
import { routeNow } from './AudioSheet';
import { CallSheet, Row } from './CallSheet';
import { Headphones, RouteGlyph } from './RouteGlyph';

type Props = { onAudio: () => void; onClose: () => void };

/** What else can be done during a call by voice. */
export function MoreSheet({ onAudio, onClose }: Props) {
  const color = useTheme().c['ink.on'];
  const calls = useCalls();
  const state = useStore(calls.state);
  if (!state) return null;
  const { sharing = false, phase } = state;
  const route = routeNow(state);
  // Just the headset routes show their own glyph. For earpiece and speaker the headphones stand
  // there, and the hint names the route.
  const isHeadset = route === 'bluetooth' || route === 'wired';
  // Starting needs a connected call, but stopping stays possible in any phase.
  const canShare = sharing || phase === 'connected';

  function share() {
    // The sheet goes at once and doesn't wait for `setScreen` to finish.
    onClose();
    void calls.setScreen(!sharing);
  }

  return (
    <CallSheet title="More" onClose={onClose}>
      <Row
        role="button"
        glyph={
          isHeadset ? <RouteGlyph route={route} size={22} color={color} /> : <Headphones size={22} color={color} />
        }
        label="Where the sound goes"
        hint={`Now: ${routeLabel(route)}`}
        onPress={onAudio}
      />
      <Row
        role="button"
        glyph={<IconScreen size={22} color={color} />}
        label={sharing ? 'Stop sharing your screen' : 'Share your screen'}
        hint={canShare ? undefined : 'Once the call has connected'}
        disabled={!canShare}
        onPress={share}
      />
    </CallSheet>
  );
}
