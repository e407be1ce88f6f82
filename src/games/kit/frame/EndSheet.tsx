/*
 * Shows a sheet with a title, an optional note and two choices: the red pill ends the game, the
 * other button stays. It keeps no state of its own, so whoever renders it must take it away after
 * either answer.
 */
import { StyleSheet, View } from 'react-native';
import { rgba } from '@/design/tokens/dev2Shades';
import { DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { GMSecondary } from '../gm/gmButtons';
import { GText } from '../look/GText';
import { useGM } from '../look/gameLook';
import { GameSheet } from '../sheet/GameSheet';
import { DangerPill } from '../sheet/DangerPill';

type Props = { title: string; note?: string; label: string; onStay: () => void; onEnd: () => void };

/** Asks once more before a game ends. */
export function EndSheet({ title, note, label, onStay, onEnd }: Props) {
  const gm = useGM();
  // Closing the sheet or tapping the scrim counts as staying, the same as the button below, so
  // that onEnd is reached through the pill alone.
  return (
    <GameSheet
      onClose={onStay}
      scrim={rgba(DEV2_TRIVIA.scrim, 0.6)}
      scrimCloses
      panel={{ ...styles.panel, backgroundColor: gm.page, borderColor: gm.rule }}
      foot={24}
    >
      <View aria-hidden style={[styles.handle, { backgroundColor: gm.over(0.2) }]} />
      <GText size={20} weight="600" color={gm.title} accessibilityRole="header">
        {title}
      </GText>
      {note ? (
        <GText size={14} lh={20} color={gm.sub}>
          {note}
        </GText>
      ) : null}
      <DangerPill label={label} onPress={onEnd} size={14} weight="600" />
      <GMSecondary label="Keep playing" onPress={onStay} />
    </GameSheet>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 14, paddingTop: 10 },
  handle: { width: 36, height: 4, borderRadius: 2, alignSelf: 'center' },
});
