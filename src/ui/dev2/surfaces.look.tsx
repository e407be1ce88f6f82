/*
 * Lays out the cards and the screen grounds with sample words, so that their looks can be compared
 * at a glance. There are two galleries, and each is exported twice: once in whatever theme scope
 * surrounds it, and once inside a 'room' scope. The wrappers change nothing but the scope, so a
 * sample added to a gallery shows up in both of its exports. The sample photo is written out as a
 * data URI, so it needs neither a file nor the network.
 */
import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { BlurStage } from '@/design/theme/BlurStage';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { Card, DashedRow, GlassCard, WashCard } from './cards';
import { EmphasisCard, HeroCard } from './heroCards';
import { HeaderAura, HomeHeaderGround, ScreenAmbient } from './grounds';
import { PhotoGround } from './PhotoGround';
import { Stripes } from './Stripes';

/** A portrait, taller than the hexagon: sky, hill and sun. */
const photo = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="300"><rect width="200" height="300" fill="#7db7e8"/>
   <circle cx="100" cy="100" r="40" fill="#fff3b0"/><path d="M0 200 200 150V300H0z" fill="#3c7a4f"/></svg>`,
)}`;

export const Cards = () => <AllCards />;
/**
 * The scope has to stand above the gallery: useDev2 in Words takes its palette from the scope
 * around it.
 */
export const CardsInARoom = () => (
  <Dev2Scope variant="room" shared="ocean">
    <AllCards />
  </Dev2Scope>
);
export const Grounds = () => <AllGrounds />;
export const GroundsInARoom = () => (
  <Dev2Scope variant="room" shared="ocean">
    <AllGrounds />
  </Dev2Scope>
);

function AllCards() {
  // The ground is handed to BlurStage and not put into the scroll view, so it isn't part of the
  // content that scrolls.
  return (
    <BlurStage ground={<ScreenAmbient variant="full" />}>
      <ScrollView contentContainerStyle={{ gap: 14, padding: 22 }}>
        <Card>
          <Words name="Card" />
        </Card>
        <GlassCard>
          <Words name="GlassCard" />
        </GlassCard>
        <GlassCard padding={0} style={{ borderRadius: 0 }}>
          <Words name="GlassCard without padding and corners" />
        </GlassCard>
        <WashCard>
          <Words name="WashCard" />
        </WashCard>
        <WashCard strong>
          <Words name="WashCard, strong" />
        </WashCard>
        <EmphasisCard>
          <Words name="EmphasisCard" />
        </EmphasisCard>
        <HeroCard>
          <Words name="HeroCard" />
        </HeroCard>
        <DashedRow>
          <Words name="DashedRow" />
        </DashedRow>
        <DashedRow accent>
          <Words name="DashedRow in the accent" />
        </DashedRow>
      </ScrollView>
    </BlurStage>
  );
}

function Words({ name }: { name: string }) {
  const { muted } = useDev2();
  return (
    <View style={{ flexShrink: 1, gap: 2 }}>
      <DText s="card.title">{name}</DText>
      <DText s="meta" color={muted}>
        Dinner at Ada's, Saturday at seven
      </DText>
    </View>
  );
}

function AllGrounds() {
  // Frames stand two to a row. At 48% each they take 96% of the inner width, and the gap of 8 fits
  // into the other 4% from an inner width of 200 upwards. The headers come last in a box of full
  // width, so they start a row of their own.
  return (
    <ScrollView contentContainerStyle={{ gap: 8, padding: 8, flexDirection: 'row', flexWrap: 'wrap' }}>
      <Frame name="Aura">
        <ScreenAmbient />
      </Frame>
      <Frame name="Aura, 120 high">
        <ScreenAmbient height={120} />
      </Frame>
      <Frame name="Orbs">
        <ScreenAmbient variant="orbs" />
      </Frame>
      <Frame name="Full">
        <ScreenAmbient variant="full" />
      </Frame>
      <Frame name="Photo">
        <PhotoGround uri={photo} />
      </Frame>
      <Frame name="Sharp photo">
        <PhotoGround uri={photo} blur={0} />
      </Frame>
      <Frame name="No photo">
        <PhotoGround />
      </Frame>
      <Frame name="Stripes">
        <Stripes label="Photo" style={{ height: 100, margin: 12 }} />
      </Frame>
      <View style={{ width: '100%', gap: 8 }}>
        <HeaderAura rounded style={{ paddingTop: 14 }}>
          <Words name="HeaderAura" />
        </HeaderAura>
        <HomeHeaderGround style={{ paddingTop: 14 }}>
          <Words name="HomeHeaderGround" />
        </HomeHeaderGround>
      </View>
    </ScrollView>
  );
}

function Frame({ name, children }: { name: string; children: ReactNode }) {
  // Cuts off whatever runs over the box, so that no ground spills into its neighbours. The name
  // follows the children and is painted over them. The stripes, 100 high with a margin of 12, end
  // at 112 and leave 38 free at the foot for it.
  return (
    <View style={{ width: '48%', height: 150, overflow: 'hidden' }}>
      {children}
      <Kicker style={{ position: 'absolute', bottom: 8, left: 8 }}>{name}</Kicker>
    </View>
  );
}
