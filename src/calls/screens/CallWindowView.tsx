/*
 * Splits the window evenly among its tiles, one below the other. A tile with a stream goes to
 * Picture, which fills it with the live image; one without goes to Person, which shows a face and
 * a name. Nothing here asks whether a camera is on: whoever builds the tiles passes a null stream
 * when the photo should stand instead.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { StreamView } from '@/platform/sound/StreamView';
import type { Stream } from '@/platform/sound/webrtc.types';
import { Hex } from '@/ui/classic/Hex';
import { SpeakingHex, SpeakingRing } from '../kit/SpeakingRing';

type WindowTile = {
  key: string;
  name: string;
  stream: Stream | null;
  photo: string | null | undefined;
  speaking: boolean;
  /**
   * Null leaves out the speaking light altogether, whatever `speaking` says.
   */
  colour: string | null;
  mirror: boolean;
};

/** All that a call shows while the app is a small window over another one. */
export function CallWindowView({ tiles }: { tiles: WindowTile[] }) {
  const { c } = useTheme();
  return (
    <View style={[styles.window, { backgroundColor: c['bg.page'] }]}>
      {tiles.map(({ key, ...tile }) => (
        <View key={key} style={styles.tile}>
          {tile.stream ? <Picture {...tile} stream={tile.stream} /> : <Person {...tile} />}
        </View>
      ))}
    </View>
  );
}

/**
 * The ring comes after the stream so that it lies over the picture; its radius is 0 because the
 * tile has square corners.
 */
const Picture = ({ stream, mirror, colour, speaking }: Omit<WindowTile, 'key'> & { stream: Stream }) => (
  <>
    <StreamView stream={stream} mirror={mirror} style={StyleSheet.absoluteFill} />
    {colour && <SpeakingRing on={speaking} colour={colour} radius={0} />}
  </>
);

/**
 * The avatar is built once, so the face is the same with or without the light around it.
 */
function Person({ name, photo, colour, speaking }: Omit<WindowTile, 'key'>) {
  const avatar = <Hex letter={name} tone="ink" size={40} ring photoUri={photo} />;
  return (
    <>
      {colour ? (
        <SpeakingHex on={speaking} colour={colour} size={40}>
          {avatar}
        </SpeakingHex>
      ) : (
        avatar
      )}
      <Text variant="micro" numberOfLines={1}>
        {name}
      </Text>
    </>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1 },
  tile: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space[4], overflow: 'hidden' },
});
