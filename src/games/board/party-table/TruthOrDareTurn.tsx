/*
 * Shows who picked what and the prompt they got, for everyone at the table. The board supplies the
 * stage, choice, tier and prompt id; outside the prompt stage nothing is drawn. Those who can't
 * answer also see whom the card is for. Both parts take their colours from the game's light or
 * dark look.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_TONES } from '@/design/tokens/dev2Colours';
import { DEV2_TOD } from '@/design/tokens/gameColours';
import { toneForProfileId } from '@/design/tokens/tones';
import { useInSight } from '@/games/kit/frame/inSight';
import { GMLine } from '@/games/kit/gm/gmTexts';
import { GameHex } from '@/games/kit/look/GameHex';
import { GText, weightRun } from '@/games/kit/look/GText';
import { useGM } from '@/games/kit/look/gameLook';
import { initialOf } from '@/games/kit/look/players';
import type { TablePanelProps } from '@/games/sessions/live/gameProps';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { canAnswer, partyBoard, TIER_NAME } from './partyMaths';
import { promptById } from './prompts';

/** The card on the table, and whose it is. */
export function TruthOrDareTurn({ game, me, nameOf }: Pick<TablePanelProps, 'game' | 'me' | 'nameOf'>) {
  const { stage, choice, tier, prompt } = partyBoard(game.board);
  // Runs before the early return, as a hook must; null stands for no card to bring into view.
  const view = useInSight(stage === 'prompt' ? prompt : null); // on a small phone it comes far below the players
  if (stage !== 'prompt') return null;
  const name = nameOf(game.turn);
  // Gives "Dare, bold" for a tier named Bold. Without a tier the empty entry is filtered out
  // before joining, which leaves "Dare" and no stray comma.
  const picked = [choice === 'dare' ? 'Dare' : 'Truth', tier && TIER_NAME[tier].toLowerCase()];
  return (
    <View ref={view} style={styles.turn}>
      <TodPicked userId={game.turn} name={name} picked={picked.filter(Boolean).join(', ')} />
      <TodCard text={promptById(prompt)?.text ?? 'This prompt needs a newer version of the app.'} />
      {!canAnswer(game, me) && <GMLine>For {name}.</GMLine>}
    </View>
  );
}

type PickedProps = { userId: string | null; name: string; /** As "Truth, bold". */ picked: string };

/**
 * The name and the pick are one live text, so a screen reader can announce the choice as it
 * changes.
 */
function TodPicked({ userId, name, picked }: PickedProps) {
  const look = useGM().dark ? 'dark' : 'light';
  const { lead, strong } = DEV2_TOD[look];
  // A turn without a user falls back to the neutral tone instead of looking one up.
  const { bg, fg } = DEV2_TONES[look][userId ? toneForProfileId(userId) : 'neutral'];
  return (
    <View style={styles.picked}>
      <GameHex w={64} h={72} bg={bg} fg={fg} ring={fg} inner={{ w: 58, h: 65 }} letter={initialOf(name)} size={24} />
      <GText size={14} center color={lead} aria-live="polite">
        {name} picked <Text style={[weightRun('700'), { color: strong }]}>{picked}</Text>
      </GText>
    </View>
  );
}

/**
 * The text may grow with the system's font setting up to 1.5 times, from 24 to 36, and the card
 * grows with it, since its height is a minimum.
 */
function TodCard({ text }: { text: string }) {
  const { dark, shadow } = useGM();
  const { room, raised, raised2, pageDeep, accentA } = useDev2();
  const { card, strong } = DEV2_TOD[dark ? 'dark' : 'light'];
  // The theme's raised shades apply when it is both dark and a room; otherwise the card keeps the
  // game's own stops.
  const stops = dark && room ? [raised, raised2, pageDeep] : card;
  const light = `radial-gradient(70% 80% at 100% 0%, ${accentA(0.28)}, ${accentA(0)})`; // lies on top
  // The first layer is painted uppermost, so the order matters: the gradient of solid stops would
  // cover the glow if it came first.
  const ground = backgroundImage(`${light}, linear-gradient(150deg, ${stops.join(', ')})`);
  const edge = { borderColor: accentA(0.4), boxShadow: `0px 14px 30px ${shadow(0.28)}` };
  return (
    <View style={[styles.card, ground, edge]}>
      <GText size={24} lh={30} weight="600" center color={strong} aria-live="polite" maxFontSizeMultiplier={1.5}>
        {text}
      </GText>
    </View>
  );
}

const styles = StyleSheet.create({
  turn: { gap: 16 },
  picked: { alignItems: 'center', gap: 10 },
  card: {
    minHeight: 168,
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: 30,
    paddingHorizontal: 22,
    borderWidth: 1,
    borderRadius: 22,
  },
});
