/*
 * Draws one cell of the voice layout: a lettered hexagon in the middle, the label in a Pill along
 * the lower edge and, given a light, a SpeakingRing over it all. It keeps no state, so whoever
 * speaks, rings or is dimmed is decided by the caller.
 */
import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { useTheme } from '@/design/theme/ThemeContext';
import { control } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Hex } from '@/ui/classic/Hex';
import { SpeakingRing } from '../kit/SpeakingRing';
import { Pill } from './Pill';

type Props = {
  label: string;
  letter: string;
  tone: ToneKey;
  /**
   * Goes to the hexagon alone; the SpeakingRing depends on `light`.
   */
  ring?: boolean;
  dim?: boolean;
  /** Lights up while they speak; there is none before they are in the call. */
  light: { speaking: boolean; colour: string } | null;
};

/** One person of a circle's call by voice. */
export function GroupTile({ label, letter, tone, ring, dim = false, light }: Props) {
  const { c } = useTheme();
  return (
    <View style={[styles.tile, { backgroundColor: c['bg.raised'], borderColor: c.rule }, dim && styles.dim]}>
      <Hex letter={letter} tone={tone} size={56} ring={ring} />
      <View style={styles.label}>
        <Pill>
          <Text variant="micro" color={c['ink.on']} numberOfLines={1} style={styles.words}>
            {label}
          </Text>
        </Pill>
      </View>
      {light && <SpeakingRing on={light.speaking} colour={light.colour} radius={14} />}
    </View>
  );
}

/**
 * Three tiles would need 144% of a row, so a wrapping parent never puts more than two side by
 * side, and flexGrow widens a lone one. The radius of 14 matches the one given to SpeakingRing;
 * change both together.
 */
const styles = StyleSheet.create({
  tile: {
    width: '48%',
    flexGrow: 1,
    minHeight: 150,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: control.hairline,
    borderRadius: 14,
  },
  dim: { opacity: 0.55 },
  label: { position: 'absolute', left: 8, right: 8, bottom: 8, alignItems: 'flex-start' },
  words: { flexShrink: 1 },
});
