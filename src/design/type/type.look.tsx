/*
 * Lays out samples of both type systems, one page for each exported component. The style names are
 * read from the token objects, so a new style shows up here by itself. The second system is split
 * over two pages, and the scales of both also come at one and a half times their size.
 */
import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { type DTextStyle, type as dev2Type } from '@/design/tokens/dev2Type';
import { type TextVariant, type } from '@/design/tokens/typeScale';
import { DText } from './DText';
import { Kicker, SectionHead, SplitHeadline } from './headings';
import { Text } from './Text';

const dev2Styles = Object.keys(dev2Type) as DTextStyle[];
/**
 * May be a fraction: with 7 styles it is 3.5, which slice cuts to 3 both times. The first page
 * then gets 3 and the second 4, with none lost or shown twice.
 */
const half = dev2Styles.length / 2;

export const Classic = () => <ClassicScale />;
export const ClassicLarge = () => <ClassicScale times={1.5} />;
export const Dev2First = () => <Dev2Scale of={dev2Styles.slice(0, half)} />;
export const Dev2Second = () => <Dev2Scale of={dev2Styles.slice(half)} />;
export const Dev2FirstLarge = () => <Dev2Scale of={dev2Styles.slice(0, half)} times={1.5} />;
export const Dev2SecondLarge = () => <Dev2Scale of={dev2Styles.slice(half)} times={1.5} />;

/**
 * Shows the four sizes that SplitHeadline has a style for, then an empty lead, where no gap is put
 * before the tail.
 */
export function Headings() {
  return (
    <Page ground={useDev2().page}>
      {[44, 38, 36, 30].map((size) => (
        <SplitHeadline key={size} size={size} lead="Good evening," tail="Mira" />
      ))}
      <SplitHeadline center lead="" tail="Centred" />
      <Kicker>Together since spring</Kicker>
      <Kicker plain>Together since spring</Kicker>
      <SectionHead title="Your people" action="See all" />
    </Page>
  );
}

/**
 * Text puts the given style last in its list, so the enlarged size wins over that of the variant.
 */
function ClassicScale({ times = 1 }: { times?: number }) {
  return (
    <Page ground={useTheme().c['bg.page']}>
      {(Object.keys(type) as TextVariant[]).map((variant) => (
        <Text key={variant} variant={variant} style={enlarged(type[variant], times)}>
          {variant}: 4 people, Zoë Łącka
        </Text>
      ))}
    </Page>
  );
}

/**
 * `of` is one half of the style names; DText, too, lets the given style win over its own.
 */
function Dev2Scale({ of, times = 1 }: { of: DTextStyle[]; times?: number }) {
  return (
    <Page ground={useDev2().page}>
      {of.map((s) => (
        <DText key={s} s={s} style={enlarged(dev2Type[s], times)}>
          {s} 10:41 Zoë Łącka
        </DText>
      ))}
    </Page>
  );
}

/** As a phone with larger letters sets it. */
function enlarged({ size, lineHeight }: { size: number; lineHeight: number }, times: number) {
  // Both grow by one factor, so lines keep their proportions: the classic body at 1.5 goes from 14
  // on 23 to 21 on 34.5. Letter spacing stays as it was.
  return { fontSize: size * times, lineHeight: lineHeight * times };
}

function Page({ ground, children }: { ground: string; children: ReactNode }) {
  // In a browser, tabIndex 0 lets the keyboard reach the page, so that it scrolls without a
  // pointer.
  return (
    <ScrollView tabIndex={0} style={{ backgroundColor: ground }} contentContainerStyle={{ padding: 20, gap: 6 }}>
      {children}
    </ScrollView>
  );
}
