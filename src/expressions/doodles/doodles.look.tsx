/*
 * Shows the doodles for judging by eye: each drawing with its name, and the finished ground on a
 * page of its own or within a room.
 */
import { Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { inRoom, LookPage } from '@/testing/lookPage';
import { DoodleGround } from './DoodleGround';
import { GLYPHS } from './glyphs';

/** Every drawing at twice its size, in the weight that it has behind a chat. */
export function Drawings() {
  const { text } = useDev2();
  // A box of 24 shown at 55 is enlarged about 2.3 times, so the stroke of 1.09 comes out some 2.5
  // wide.
  return (
    <LookPage>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', rowGap: 4 }}>
        {GLYPHS.map(({ name, d }) => (
          <View key={name} style={{ width: 56, alignItems: 'center' }}>
            <Svg width={55} height={55} viewBox="0 0 24 24">
              <Path d={d} fill="none" stroke={text} strokeWidth={1.09} strokeLinecap="round" strokeLinejoin="round" />
            </Svg>
            <Text style={{ fontSize: 9, color: text }}>{name}</Text>
          </View>
        ))}
      </View>
    </LookPage>
  );
}

/**
 * The ground lies absolutely in its parent and draws nothing while its size is 0, so this view has
 * to fill the space.
 */
export const Ground = () => (
  <View style={{ flex: 1, backgroundColor: useDev2().page }}>
    <DoodleGround />
  </View>
);
export const InRoom = () => inRoom(Ground);
