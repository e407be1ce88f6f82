/*
 * Draws a one-row link that says how a game stands and opens it when pressed. The wording comes
 * from `gameCardView`, fed with the card, the snapshot, the names and the server's time; the clock
 * is asked for just while an open game has a start time. The snapshot may be null or 'gone', and
 * both go on to the view as they are.
 */
import { type Href, router } from 'expo-router';
import { Pressable, StyleSheet, Text as PlainText } from 'react-native';
import { useServerTime } from '@/backend/client/useServerTime';
import { gameCardRoute, gameCardView, type MessageGameCard } from '@/backend/models/gameCard';
import type { HeldSnapshot } from '@/backend/models/gameSnapshot';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, radius, slopFor, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { enterKey } from '@/platform/keys/enterKey';
import { lineIcon } from '@/ui/icon';
import type { LineNames } from '../thread/threadRow';

const IconBoard = lineIcon('M9 4v16M15 4v16M4 9h16M4 15h16', { size: icon.xs, strokeWidth: 1.8 });

type Props = { card: MessageGameCard; game: HeldSnapshot; me: string | null; names: LineNames };

/** How a game stands. It leads to the game. */
export function GamePill({ card, game, me, names }: Props) {
  const { c } = useTheme();
  const lines = useRoomyLine(); // how the game stands comes last
  // Both null and 'gone' must be ruled out before `status` can be read. An open game without
  // `startsAt` is not counting, nor is one that has a start time but is no longer open.
  const isCounting = game !== null && game !== 'gone' && game.status === 'open' && !!game.startsAt;
  const now = useServerTime(isCounting);
  // An empty name becomes 'Someone' too, since this is `||` and not `??`.
  const view = gameCardView(card, game, me, (userId) => names[userId] || 'Someone', now);
  // The view may decide that there is nothing to show. The hooks stand above this return because
  // they must run in each drawing.
  if (!view) return null;
  return (
    <Pressable
      {...enterKey}
      accessibilityRole="link"
      accessibilityLabel={`${view.line}. ${view.state}. ${view.button}`}
      hitSlop={slopFor(control.chipMinHeight)}
      onPress={() => router.navigate(gameCardRoute(card) as Href)}
      style={({ pressed }) => [
        styles.pill,
        { backgroundColor: c['bg.raised'], borderColor: c.rule },
        pressed && styles.pressed,
      ]}
    >
      <IconBoard color={c['text.faint']} />
      <Text
        variant="meta"
        numberOfLines={lines}
        accessibilityLiveRegion={isCounting ? 'none' : 'polite'} // or it would be read out every second
        style={styles.line}
      >
        {view.line}
        <PlainText style={{ color: c['text.faint'] }}>{
          `\u00A0· ${view.state}` /* no line begins with a dot */
        }</PlainText>
      </Text>
      <Text variant="meta" weight="600" color={c['gold.text']} style={styles.button}>
        {view.button}
      </Text>
    </Pressable>
  );
}

/**
 * The line gives way when room is short, while the button's word keeps its full width.
 */
const styles = StyleSheet.create({
  pill: {
    alignSelf: 'center',
    maxWidth: '100%',
    minHeight: control.chipMinHeight,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[4],
    paddingVertical: space[3],
    paddingHorizontal: space[7],
    borderWidth: control.hairline,
    borderRadius: radius.lg,
  },
  pressed: { opacity: 0.7 },
  line: { flexShrink: 1 },
  button: { flexShrink: 0, textDecorationLine: 'underline' },
});
