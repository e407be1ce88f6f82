/*
 * Lays out samples of glass and rims to be looked at. The same pieces appear over a blur stage,
 * over a moving ground and on a plain page, the first two also inside a couple's room, so
 * differences come from the surroundings alone. A last sample shows the rims and prism shapes
 * around discs and boxes.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { BlurStage } from '@/design/theme/BlurStage';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { CouplesRoom } from '@/design/theme/stages';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { EnergyRim } from './EnergyRim';
import { Glass } from './Glass';
import { lobbyGround } from './groundColours';
import { MovingGround } from './MovingGround';
import { LiquidRing, PrismEdge, PrismHex } from './PrismShapes';

export const OverBlurStage = () => <Staged />;
/**
 * `Staged` is a component of its own so that its `useDev2` runs below the room's scope and gets
 * the room's palette.
 */
export const OverBlurStageInRoom = () => (
  <Room>
    <Staged />
  </Room>
);
export const OverGround = () => <Grounded />;
export const OverGroundInRoom = () => (
  <Room>
    <Grounded />
  </Room>
);
/**
 * Puts neither a stage nor a ground behind the pieces, which leaves the glass with its skin over a
 * flat colour.
 */
export const OnPlainPage = () => {
  const { page } = useDev2();
  return (
    <View style={{ flex: 1, backgroundColor: page }}>
      <Pieces />
    </View>
  );
};

/**
 * Both the room and the scope are told the same `shared` value; change them together, or the
 * backdrop and the palette part ways.
 */
const Room = ({ children }: { children: ReactNode }) => (
  <CouplesRoom shared="ocean">
    <Dev2Scope variant="room" shared="ocean">
      {children}
    </Dev2Scope>
  </CouplesRoom>
);

function Staged() {
  const p = useDev2();
  // Lines of text have sharp edges, which make the blur easy to judge. There are enough of them to
  // lie behind several pieces.
  const ground = (
    <View style={[StyleSheet.absoluteFill, { backgroundColor: p.page }, backgroundImage(gradient.momentCanvas(p))]}>
      {Array.from({ length: 26 }, (_, i) => (
        <DText key={i} color={p.accent.text}>
          Words on the ground, to be seen blurred through the glass
        </DText>
      ))}
    </View>
  );
  return (
    <BlurStage ground={ground}>
      <Pieces />
    </BlurStage>
  );
}

/**
 * Over this ground the two cards and the bar become panes, since their four corners are equal. The
 * piece with corners 4 and 40 and the sheet keep the ordinary backdrop, so both kinds can be
 * compared on one screen.
 */
function Grounded() {
  return (
    <MovingGround colours={lobbyGround(useDev2())}>
      <Pieces />
    </MovingGround>
  );
}

/**
 * Covers the choices `Glass` makes: with and without a shadow, one or two children, a radius far
 * beyond half the height, corners that differ, and each body named here.
 */
function Pieces() {
  const words = (text: string) => <DText style={{ padding: space.g14 }}>{text}</DText>;
  return (
    <ScrollView contentContainerStyle={{ padding: space.gutter, gap: space.g14 }}>
      <Glass radius={radius.card} drop>
        {words('A card with a shadow')}
        {words('Two lines of it')}
      </Glass>
      <Glass radius={radius.card} style={{ height: 150 }}>
        {words('A taller card')}
      </Glass>
      <Glass body="bar" radius={999}>
        {words('A bar with round ends')}
      </Glass>
      <Glass radii={[4, 40, 4, 40]}>{words('Corners that differ')}</Glass>
      <Glass body="sheet" radii={[28, 28, 0, 0]} style={{ height: 200 }}>
        {words('A sheet')}
      </Glass>
    </ScrollView>
  );
}

/**
 * Two of the shapes appear in two sizes, because threads and edges that look right at 120 or 160
 * may be too coarse at 54 or 46. `PrismEdge` is shown once measuring its parent and once with a
 * size given.
 */
export const Rims = () => {
  const p = useDev2();
  // The rim is positioned absolutely from the top left corner of the disc, so the disc must have
  // exactly the size the rim is told.
  const disk = (size: number, rim: ReactNode) => (
    <View style={{ width: size, height: size, borderRadius: size / 2, backgroundColor: p.accent.deep }}>{rim}</View>
  );
  // The gap leaves room for light outside the discs: a rim of 160 spills 160 * 0.3 = 48 on each
  // side, one of 54 spills 16.
  const row = { flexDirection: 'row', flexWrap: 'wrap', gap: 48, padding: 36, alignItems: 'center' } as const;
  return (
    <View style={[row, { flex: 1, backgroundColor: p.page, alignContent: 'flex-start' }]}>
      {[54, 160].map((size) => (
        <View key={size}>{disk(size, <EnergyRim size={size} color={p.accent.orb} core={p.accent.deep} />)}</View>
      ))}
      {disk(54, <LiquidRing size={54} />)}
      {disk(120, <LiquidRing size={120} tint={p.accent.base} />)}
      <View>
        <PrismHex size={46} />
        <View style={{ width: 46, height: 52 }} />
      </View>
      <View>
        <PrismHex size={120} />
        <View style={{ width: 120, height: 136 }} />
      </View>
      <View style={{ width: 280, height: 90 }}>
        <PrismEdge radius={22} />
      </View>
      <View style={{ width: 80, height: 40 }}>
        <PrismEdge radius={18} width={80} height={40} tint={p.accent.base} />
      </View>
    </View>
  );
};
