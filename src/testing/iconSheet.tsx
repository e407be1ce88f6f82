import type { ComponentType } from 'react';
import { ScrollView, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { Kicker } from '@/design/type/headings';
import { show } from './stage';

/** A module that exports icons. */
type IconSet = Record<string, ComponentType<never>>;
type AnyIcon = ComponentType<{ color: string; size?: number; strokeWidth?: number; fill?: string }>;

type Props = {
  sets: Record<string, IconSet>;
  /** In place of the icons' own. */
  size?: number;
  strokeWidth?: number;
  filled?: boolean;
};

/** Whole sets of icons side by side, to be compared by eye. */
export function IconSheet({ sets, filled, ...sizes }: Props) {
  const { page, text, accent } = useDev2();
  return (
    <ScrollView style={{ flex: 1, backgroundColor: page }} contentContainerStyle={{ padding: 16, gap: 12 }}>
      {Object.entries(sets).map(([name, icons]) => (
        <View key={name} style={{ gap: 12 }}>
          <Kicker>{name}</Kicker>
          <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 13, alignItems: 'center' }}>
            {Object.entries(icons as Record<string, AnyIcon>).map(([icon, Icon]) => (
              <Icon key={icon} color={text} {...sizes} {...(filled && { fill: accent.base })} />
            ))}
          </View>
        </View>
      ))}
    </ScrollView>
  );
}

/**
 * Draws each icon of a set in a colour alone, and answers its width, its height and the width of its lines, as in
 * "19 × 19, 1.6". Only what screen readers pass over counts.
 */
export async function drawnSizes(icons: IconSet): Promise<Record<string, string>> {
  const release = show(
    <>
      {Object.entries(icons as Record<string, AnyIcon>).map(([name, Icon]) => (
        <View key={name} testID={name}>
          <Icon color="black" />
        </View>
      ))}
    </>,
  );
  const found = () => [...document.querySelectorAll('[data-testid] > svg[aria-hidden=true]')];
  while (found().length === 0) await new Promise(requestAnimationFrame);
  const sizes = found().map((svg) => {
    const line = svg.querySelector('path[stroke]')?.getAttribute('stroke-width') ?? 'solid';
    const size = `${svg.getAttribute('width')} × ${svg.getAttribute('height')}, ${line}`;
    return [(svg.parentElement as HTMLElement).dataset.testid, size];
  });
  release();
  return Object.fromEntries(sizes);
}
