import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';
import { KeptRoom } from '@/ui/parts/KeptRoom';
import { type Caption, HeroCaption } from './HeroCaption';
import { HomeHero } from './HomeHero';

type Props = ComponentProps<typeof HomeHero> & { caption: Caption };

/** It may get lower once it is known who is around. What stands below stays. */
export function HeroBlock({ caption, ...hero }: Props) {
  return (
    <KeptRoom>
      <View style={{ gap: space.g10 }}>
        <HomeHero {...hero} />
        <HeroCaption {...caption} />
      </View>
    </KeptRoom>
  );
}
