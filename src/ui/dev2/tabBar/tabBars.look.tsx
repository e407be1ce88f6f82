/*
 * Shows the two tab bars in several states, one to each export, which differ only in the bar, the
 * active tab and whether `open` is set. All go through `Over`, which renders the bar after a
 * scrolling page of thirty lines in the theme's page colour.
 */
import { ScrollView, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import type { ShellTab } from './shellTab';
import { LabelTabBar } from './LabelTabBar';
import { PillTabBar } from './PillTabBar';

const none = () => {};
/**
 * The same for every state, and at the edges: a badge of three digits, a person without an id, and
 * three characters where `letter` is asked for.
 */
const props = { onSelect: none, onCentre: none, badges: { signals: 2, us: 150 }, me: { userId: null, letter: 'Ada' } };

export const AtHome = () => <Over bar={LabelTabBar} active="sky" />;
export const AtCircles = () => <Over bar={LabelTabBar} active="signals" />;
export const AtYouOpen = () => <Over bar={LabelTabBar} active="you" open />;
export const Elsewhere = () => <Over bar={LabelTabBar} active="shared" />;
export const Pill = () => <Over bar={PillTabBar} active="sky" />;
export const PillAtYou = () => <Over bar={PillTabBar} active="you" open />;

function Over({ bar: Bar, ...rest }: { bar: typeof LabelTabBar; active: ShellTab; open?: boolean }) {
  const { page } = useDev2();
  return (
    <View style={{ flex: 1, backgroundColor: page }}>
      <ScrollView contentContainerStyle={{ padding: 22, gap: 12 }}>
        {Array.from({ length: 30 }, (_, i) => (
          <DText key={i}>Something that the screen says, and that goes under the bar</DText>
        ))}
      </ScrollView>
      <Bar {...props} {...rest} />
    </View>
  );
}
