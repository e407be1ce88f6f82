import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PartyPage } from './PartyPage';
import { type Leaving, useWayOut } from './useWayOut';

type Props = Leaving & {
  /** How far the game is. */
  at: string;
  /** What is said in place of it. */
  atLabel?: string;
  /** Draws `at` as a badge, for what runs out. */
  pill?: boolean;
  /** In the middle of the row, in place of beside the voice pill. */
  middle?: string;
  right: ReactNode;
  strip: ReactNode;
  behind?: ReactNode;
  /** Under the row, such as how far the prompts are. */
  under?: ReactNode;
  /** In place of all that, where a keyboard leaves little room: what somebody writes about. */
  topic?: ReactNode;
  foot?: ReactNode;
  children: ReactNode;
};

/** A party game while it is played: the way out, how far it is, who is in voice, and its stage. */
export function PlayFrame({
  at,
  atLabel,
  pill = false,
  middle,
  right,
  strip,
  behind,
  under,
  topic,
  foot,
  children,
  ...leaving
}: Props) {
  const { w } = useTrivia();
  const wayOut = useWayOut(leaving);
  const top = (
    <View style={styles.top}>
      <View style={styles.row}>
        {wayOut.button}
        {middle !== undefined && (
          <GText size={13} tabular center color={w(0.7)} style={styles.middle}>
            {middle}
          </GText>
        )}
        <View style={styles.end}>
          <View style={[styles.at, pill && [styles.pill, { borderColor: w(0.16), backgroundColor: w(0.06) }]]}>
            <GText size={13} tabular color={w(pill ? 0.9 : 0.6)} role="group" accessibilityLabel={atLabel}>
              {at}
            </GText>
          </View>
          {right}
        </View>
      </View>
      {strip}
      {under}
    </View>
  );
  return (
    <>
      <PartyPage behind={behind} top={topic ?? top} foot={foot}>
        {children}
      </PartyPage>
      {wayOut.question}
    </>
  );
}

const styles = StyleSheet.create({
  top: { gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10, minHeight: 40 },
  middle: { flexShrink: 1 },
  end: { flexDirection: 'row', alignItems: 'center', gap: 10, flexShrink: 1 },
  at: { flexShrink: 1, minWidth: 0 },
  pill: { paddingHorizontal: 12, paddingVertical: 6, borderRadius: 999, borderWidth: 1 },
});
