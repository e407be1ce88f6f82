/*
 * Lists what the game made of each player, one card per verdict, under a heading and above a foot
 * that the caller supplies. The rows appear in the order they are given. `UntilRead` wraps only
 * the rows, so the heading and the foot don't depend on `isRead`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { TopRow } from '@/games/kit/trivia/triviaButtons';
import { cardLook } from '@/games/party/page/cards';
import { EndHead, UntilRead } from '@/games/party/page/EndHead';
import { PartyPage } from '@/games/party/page/PartyPage';
import { type MlVerdict, verdictLine } from './mlRules';

type Props = {
  head: { kicker: string; title: string };
  rows: readonly MlVerdict[];
  isRead: boolean;
  me: string | null;
  /**
   * Called for each row while rendering, so it has to answer at once and without side effects.
   */
  nameOf: (userId: string) => string;
  onBack: () => void;
  foot: ReactNode;
};

export function MlVerdicts({ head, rows, isRead, me, nameOf, onBack, foot }: Props) {
  const t = useTrivia();
  return (
    <PartyPage top={<TopRow onBack={onBack} where="" edge />} foot={foot}>
      <EndHead {...head} />
      <UntilRead isRead={isRead}>
        <View style={styles.rows}>
          {rows.map((row, index) => {
            const { userId, title } = row;
            const name = nameOf(userId);
            // Only the text says "You"; the hexagon still gets the real name, along with `me`.
            const label = userId === me ? 'You' : name;
            // The key is the user's id, so `rows` may hold a player only once. A verdict without a
            // title shows the name alone, with no dot after it. The user's own card gets the
            // picked look.
            return (
              <Enter key={userId} index={index} style={[styles.row, cardLook(t, userId === me)]}>
                <PlayerHex userId={userId} name={name} me={me} w={40} h={45} size={15} />
                <View style={styles.words}>
                  <GText size={16} lh={21} weight="600">
                    {title ? `${label} · ${title}` : label}
                  </GText>
                  <GText size={13} color={t.w(0.65)}>
                    {verdictLine(row)}
                  </GText>
                </View>
              </Enter>
            );
          })}
        </View>
      </UntilRead>
    </PartyPage>
  );
}

const styles = StyleSheet.create({
  rows: { gap: 10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: 12, borderRadius: 20 },
  words: { flex: 1, minWidth: 0, gap: 2 },
});
