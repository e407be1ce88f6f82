/*
 * Draws the frame of a games page and the parts that go into it. The page sets its bar, then
 * `head`, then the children in one scroller, and the last two enter together. The parts hold no
 * games and load nothing: words and handlers come in as props, while colours are read from the
 * theme and the game look on each render. A card reacts to presses only if its game brings a
 * handler.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { GameKind } from '@/backend/models/game';
import { lobbyGround } from '@/design/glass/groundColours';
import { MovingGround } from '@/design/glass/MovingGround';
import { Enter } from '@/design/motion/Enter';
import { Press } from '@/design/motion/Press';
import { Shimmer } from '@/design/motion/Shimmer';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { SectionHead } from '@/design/type/headings';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { Glass } from '@/games/kit/trivia/Glass';
import { edged } from '@/ui/dev2/buttonLook';
import { BackButton } from '@/ui/dev2/IconButton';

/**
 * Without `onBack` the page has no way back in its bar.
 */
type PageProps = { onBack?: () => void; head: ReactNode; children: ReactNode };

/**
 * The title is centred between two sides of equal width. Where there is no back button an empty
 * view takes its place, otherwise the title would shift to the left.
 */
export function LobbyPage({ onBack, head, children }: PageProps) {
  const { top, bottom } = useSafeAreaInsets();
  return (
    <MovingGround colours={lobbyGround(useDev2())}>
      <ScrollView
        showsVerticalScrollIndicator={false}
        bounces={false}
        overScrollMode="never"
        style={{ marginTop: top }} // nothing scrolls under the status bar
        contentContainerStyle={{ paddingTop: 6, paddingBottom: bottom + 40, paddingHorizontal: space.gutter }}
      >
        <View style={styles.bar}>
          {onBack ? <BackButton size={BACK} onPress={onBack} /> : <View style={styles.beside} />}
          <GText size={16} weight="600" center accessibilityRole="header" style={styles.title}>
            Games
          </GText>
          <View style={styles.beside} />
        </View>
        <Enter>
          {head}
          {children}
        </Enter>
      </ScrollView>
    </MovingGround>
  );
}

/**
 * Only a missing title drops the heading; an empty string would still draw one.
 */
export const LobbySection = ({ title, children }: { title?: string; children: ReactNode }) => (
  <View style={styles.section}>
    {title !== undefined && <SectionHead title={title} />}
    {children}
  </View>
);

/**
 * An error interrupts a screen reader, while any other line waits until it has finished speaking.
 */
export function LobbyLine({ tone, children }: { tone?: 'error'; children: string }) {
  const { muted } = useDev2();
  const { danger } = useTrivia();
  const isError = tone === 'error';
  return (
    <DText s="meta" color={isError ? danger : muted} aria-live={isError ? 'assertive' : 'polite'}>
      {children}
    </DText>
  );
}

/** A few words at the end of a row. */
export function LobbyPill({ label }: { label: string }) {
  const { accent, accentA } = useDev2();
  return (
    <View style={[styles.pill, edged(accent.wash2, accentA(0.35))]}>
      <GText size={12} color={accent.text}>
        {label}
      </GText>
    </View>
  );
}

/**
 * Both bars count as one accessible element, so a screen reader hears the label once instead of
 * meeting two empty shapes.
 */
export const LobbyLoading = () => (
  <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading games" style={styles.loading}>
    <Shimmer height={64} radius={22} />
    <Shimmer height={64} radius={22} />
  </View>
);

/**
 * The heading grows with the system's text size up to 1.25 times, from 30 to 37.5, so that it
 * doesn't fill the screen.
 */
export function HubHead({ kicker }: { kicker: string }) {
  const lines = useRoomyLine();
  return (
    <View style={styles.head}>
      <GText size={11} ls={1.4} upper color={useTrivia().accT} numberOfLines={lines}>
        {kicker}
      </GText>
      <GText size={30} lh={36} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
        Play something
      </GText>
    </View>
  );
}

/**
 * `key` serves as the React key in the grid, so a kind may stand only once in a list.
 */
export type HubGame = {
  key: GameKind;
  /** For how many it is, and its pace. */
  meta: string;
  name: string;
  sub: string;
  /**
   * Without it the card is still drawn, but disabled.
   */
  onPress?: () => void;
};

export const HubGrid = ({ games }: { games: readonly HubGame[] }) => (
  <View style={styles.grid}>
    {games.map((game) => (
      <HubCard key={game.key} game={game} />
    ))}
  </View>
);

/**
 * The label reads name, subtitle and then meta, although meta stands first on the card. The
 * subtitle gets one line more than `useRoomyLine` gives.
 */
function HubCard({ game: { meta, name, sub, onPress } }: { game: HubGame }) {
  const { w } = useTrivia();
  const lines = useRoomyLine();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={`${name}. ${sub}. ${meta}`}
      disabled={!onPress}
      onPress={onPress}
      style={styles.card}
    >
      <Glass radius={22} style={styles.inside}>
        <GText size={10.5} color={w(0.6)} numberOfLines={2}>
          {meta}
        </GText>
        <View style={styles.words}>
          <GText size={15} weight="600" numberOfLines={2}>
            {name}
          </GText>
          <GText size={12} lh={16} color={w(0.7)} numberOfLines={lines + 1}>
            {sub}
          </GText>
        </View>
      </Glass>
    </Press>
  );
}

export const HubBlock = ({ top = 18, children }: { top?: number; children: ReactNode }) => (
  <View style={{ marginTop: top }}>{children}</View>
);

/**
 * Shared by the back button and the empty sides of the bar. It must stand above `styles`, which
 * reads it as soon as the module loads.
 */
const BACK = 40;

/**
 * Cards start at 46% of the row. In a row of 340 two take 312.8 plus a gap of 10 and fit, a third
 * doesn't, and growing shares out the remaining 17.2. An odd last card therefore fills its whole
 * row.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 48 },
  beside: { width: BACK },
  title: { flex: 1 },
  head: { marginTop: 14, gap: 4 },
  section: { marginTop: 28, gap: 12 },
  pill: { paddingHorizontal: 10, paddingVertical: 4, borderRadius: 999 },
  loading: { gap: 10 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  card: { flexGrow: 1, flexBasis: '46%', minWidth: 0 },
  inside: { flexGrow: 1, minHeight: 98, justifyContent: 'space-between', gap: 10, padding: 14 },
  words: { gap: 2 },
});
