import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';
import { type Caption, HeroCaption } from './HeroCaption';
import { HomeHero } from './HomeHero';

type Props = ComponentProps<typeof HomeHero> & { caption: Caption };

export function HeroBlock({ caption, ...hero }: Props) {
  return (
    <View style={{ gap: space.g10 }}>
      <HomeHero {...hero} />
      <HeroCaption {...caption} />
    </View>
  );
}
