/*
 * Shows one picture, uncropped, on a ground that fills the screen and is itself the button that
 * closes it. The screen around it closes through the same `onClose`.
 */
import { Pressable, StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { OverScreen } from '@/ui/parts/OverScreen';
import { DEV2_CHATX } from './chatx';

type Props = {
  /**
   * With null, a sentence stands in place of the picture, and a press still closes.
   */
  uri: string | null;
  /** Names it, as "Ada's picture". */
  label: string;
  onClose: () => void;
};

/** One picture over the whole screen. Any press closes it. */
export function PhotoViewer({ uri, label, onClose }: Props) {
  const { onDeep } = useDev2();
  return (
    <OverScreen label={label} onClose={onClose}>
      <Pressable role="button" accessibilityLabel={`${label}. Close`} onPress={onClose} style={styles.ground}>
        {uri ? (
          <MovingPicture uri={uri} fit="contain" style={styles.picture} />
        ) : (
          <DText color={onDeep}>This picture can't be shown right now.</DText>
        )}
      </Pressable>
    </OverScreen>
  );
}

/**
 * The height of 80% leaves a tenth of the ground free above and below the centred picture.
 */
const styles = StyleSheet.create({
  ground: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: DEV2_CHATX.deep },
  picture: { width: '100%', height: '80%' },
});
