/*
 * Draws sample screens for looking at the colours, the same contents under different scopes.
 * `BothSystems` stacks the classic design over the second one, and neither half is told its
 * colours: each reads them from the nearest scope through its hook. So the exported screens differ
 * only in what they wrap around it. `BlurredGround` stands apart and shows a blurred pane next to
 * sharp text.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Hex } from '@/design/shapes/Hex';
import { ACCENTS, accentInk, accentLabel } from '@/design/tokens/accents';
import type { ColourKey } from '@/design/tokens/colours';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { Text } from '@/design/type/Text';
import { BlurView } from '@/platform/pictures/blur';
import { BLUR_METHOD, BlurStage, useBlurTarget } from './BlurStage';
import { Dev2Scope, useDev2, useDev2AccentKey } from './Dev2Scope';
import { CouplesRoom, MomentStage } from './stages';
import { useTheme } from './ThemeContext';

export const App = () => <BothSystems />;
export const PlumRoom = () => <Room shared="plum" />;
export const OceanRoom = () => <Room shared="ocean" />;
export const OceanWatch = () => <Room shared="ocean" watch />;
export const Moment = () => (
  <MomentStage>
    <Dev2Scope>
      <BothSystems />
    </Dev2Scope>
  </MomentStage>
);

/**
 * The accent is passed twice because the two designs read from different scopes: `CouplesRoom`
 * serves `useTheme`, `Dev2Scope` serves `useDev2`. With one of them left out, the halves would
 * show different accents. The screens above may use this constant before its line, since they read
 * it only when they are drawn.
 */
const Room = ({ shared, watch }: { shared: string; watch?: boolean }) => (
  <CouplesRoom shared={shared} watch={watch}>
    <Dev2Scope variant="room" shared={shared}>
      <BothSystems />
    </Dev2Scope>
  </CouplesRoom>
);

/** The ground shines through the pane; the words beside it stay sharp. */
export function BlurredGround() {
  // One stripe of equal width for each accent, in the order of `ACCENTS`, so a new accent shows up
  // here by itself. The hard edges between the stripes make it plain where the blur starts and
  // ends.
  const ground = (
    <View style={{ flex: 1, flexDirection: 'row' }}>
      {ACCENTS.map((accent) => (
        <View key={accent} style={{ flex: 1, backgroundColor: accentInk(accent, 'light').base }} />
      ))}
    </View>
  );
  return (
    <BlurStage ground={ground} style={{ justifyContent: 'center', gap: 40 }}>
      <Pane />
      <Text variant="display.1" color="#FFFFFF" style={{ textAlign: 'center' }}>
        Not blurred
      </Text>
    </BlurStage>
  );
}

function Pane() {
  const target = useBlurTarget();
  // As long as there is no target, the pane is left out, while the ground and the words are drawn
  // all the same.
  if (!target) return null;
  return <BlurView blurTarget={target} blurMethod={BLUR_METHOD} intensity={45} style={{ height: 240, margin: 40 }} />;
}

/** The same few things in the classic design above and in the second one below. */
function BothSystems() {
  return (
    <View style={{ flex: 1 }}>
      <Classic />
      <Second />
    </View>
  );
}

/**
 * Each key serves as the colour and as the words drawn in it. The type makes a key that is no
 * longer in `colours` fail to compile.
 */
const inks: ColourKey[] = [
  'text.primary',
  'text.body',
  'text.muted',
  'text.faint',
  'gold.text',
  'accent.red.text',
  'rust',
];

function Classic() {
  const { c, theme } = useTheme();
  // The shape that the three boxes share; each adds its colours after it in the style array. The
  // box on ink gives its border the colour of its ground, so it keeps the same size without a
  // visible line.
  const tile = { padding: 12, borderRadius: 18, borderWidth: 1 };
  return (
    <View style={{ flex: 1, padding: 22, gap: 12, backgroundColor: c['bg.page'] }}>
      <Text variant="kicker" color={c['text.muted']}>
        Classic, {theme}
      </Text>
      <View style={[tile, { backgroundColor: c['bg.raised'], borderColor: c.rule }]}>
        {inks.map((ink) => (
          <Text key={ink} color={c[ink]}>
            {ink}
          </Text>
        ))}
      </View>
      <View style={[tile, { backgroundColor: c['gold.wash'], borderColor: c['gold.wash.rule'] }]}>
        <Text color={c['gold.text']}>On the accent's wash</Text>
      </View>
      <View style={[tile, { backgroundColor: c.ink, borderColor: c.ink }]}>
        <Text color={c['ink.on']}>On ink</Text>
      </View>
    </View>
  );
}

function Second() {
  const p = useDev2();
  // The accent is read from the scope and not passed in, so the heading names the one really in
  // force, for example "Second, light room, Ocean".
  const label = accentLabel(useDev2AccentKey());
  // Takes ground and ink together, so that each text colour is judged on the ground it belongs to.
  // Faint words have no bubble and stand on the page itself.
  const bubble = (ground: string, ink: string, words: ReactNode) => (
    <View style={{ alignSelf: 'flex-start', padding: 12, borderRadius: 18, backgroundColor: ground }}>
      <DText s="bubble" color={ink}>
        {words}
      </DText>
    </View>
  );
  return (
    <View style={{ flex: 1, padding: 22, gap: 12, backgroundColor: p.page }}>
      <Kicker>{`Second, ${p.theme}${p.room ? ' room' : ''}, ${label}`}</Kicker>
      <View style={{ flexDirection: 'row', gap: 10, alignItems: 'center' }}>
        <Hex size={48} tone="sage" letter="Ada" dot />
        <Hex size={48} tone="you" letter="Me" stripes />
        <View>
          <DText s="name">Ada Lind</DText>
          <DText s="meta" color={p.muted}>
            Home, 10 minutes ago
          </DText>
        </View>
      </View>
      {bubble(p.bubbleIn, p.bubbleInText, 'Are you on your way?')}
      {bubble(p.bubbleOut, p.bubbleOutText, 'Two more stops.')}
      {bubble(p.chip, p.chipText, 'A chip')}
      <DText color={p.faint}>Faint words on the page</DText>
    </View>
  );
}

// #2f5fa8 is ocean's light base. The pattern ignores no case, so it matches lower-case colours
// only, and only at the start of the text.
OceanRoom.closeInks = /^#2f5fa8 on #dcd4d6/; // the light room is grey in every accent
