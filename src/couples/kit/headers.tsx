import type { ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { useFittingLine } from '@/platform/screen/fittingLine';
import { useIsNarrow } from '@/ui/useIsNarrow';
import { NoRound, RoomBack, RoomCalls, type RoomMenuItem, RoomMore } from './headerButtons';
import { PairHexes, type PairPerson } from './PairHex';
import { PlaceTabs } from './PlaceTabs';
import type { PlaceKey } from './places';

/** Below the status bar, and on the screen's margins. */
function useHeaderEdges() {
  const { top } = useSafeAreaInsets();
  return { paddingTop: top + 4, paddingHorizontal: space.gutter };
}

export function CentredHeader({ title }: { title: string }) {
  const lines = useRoomyLine();
  return (
    <View style={[styles.centred, useHeaderEdges()]}>
      <RoomBack />
      <DText s="row.strong" accessibilityRole="header" numberOfLines={lines} style={styles.centredTitle}>
        {title}
      </DText>
      <NoRound />
    </View>
  );
}

export function SubHeader({ title, subtitle }: { title: string; subtitle?: string }) {
  const { body } = useDev2();
  const lines = useRoomyLine();
  return (
    <View style={[styles.row, useHeaderEdges()]}>
      <RoomBack />
      <View style={styles.words}>
        <DText s="row.strong" accessibilityRole="header" numberOfLines={lines} style={styles.subTitle}>
          {title}
        </DText>
        {subtitle ? (
          <DText s="small" color={body} numberOfLines={lines}>
            {subtitle}
          </DText>
        ) : null}
      </View>
    </View>
  );
}

type HomeProps = {
  me: PairPerson;
  partner: PairPerson;
  onTitle: () => void;
  onAudio: () => void;
  onVideo: () => void;
  /** A line under the title and the buttons, where there is room for it. */
  sub?: string;
  place: PlaceKey;
  onPlace: (place: PlaceKey) => void;
  menu?: readonly RoomMenuItem[];
};

type HeaderProps = HomeProps & {
  title: string;
  /** In place of a title that would be cut. */
  shortTitle?: string;
  callsDisabled?: boolean;
};

/** How much the names grow with the phone's font size. */
const MAX_GROWTH = 1.25;
/** The least share of its size that a title has on two lines. */
const SMALLEST = 0.6;

/**
 * A title that shrinks until it fits. On one line it keeps `least` of its size; longer names take two. `letter` is how
 * wide one of its letters is, `beside` all that stands beside it, in dp.
 */
function useTitleLine(title: string, { letter, beside, least }: Record<'letter' | 'beside' | 'least', number>) {
  const { fontScale, width } = useWindowDimensions();
  const room = width - beside;
  const needed = title.length * letter * Math.min(fontScale, MAX_GROWTH);
  return {
    line: useFittingLine({ lines: needed * least <= room ? 1 : 2, least: SMALLEST }),
    isCut: needed * SMALLEST > 1.8 * room, // lines that end with a word are never full
  };
}

/** The home's header away from the chat. */
export function RoomHeader({
  me,
  partner,
  title,
  shortTitle = title,
  onTitle,
  callsDisabled,
  place,
  onPlace,
  sub,
  menu,
  ...calls
}: HeaderProps) {
  const isBelow = useIsNarrow() && place !== 'chat'; // there it leaves the room to the keyboard
  const { line, isCut } = useTitleLine(title, { letter: 9, beside: isBelow ? 99 : 288, least: 0.75 });
  const names = (
    <Press
      accessibilityRole="button"
      accessibilityLabel={infoLabel(title)}
      onPress={onTitle}
      style={[styles.row, isBelow ? styles.pair : styles.title]}
    >
      <PairHexes me={me} partner={partner} size="header" />
      <View style={styles.words}>
        <DText s="card.title" accessibilityRole="header" maxFontSizeMultiplier={MAX_GROWTH} {...line}>
          {isCut ? shortTitle : title}
        </DText>
      </View>
    </Press>
  );
  return (
    <View style={useHeaderEdges()}>
      <View style={isBelow ? styles.ends : styles.row}>
        <RoomBack />
        {!isBelow && names}
        <View style={styles.buttons}>
          <RoomCalls {...calls} disabled={callsDisabled} />
          {menu?.length ? <RoomMore items={menu} /> : null}
        </View>
      </View>
      {isBelow && names}
      {sub ? (
        <View style={styles.under}>
          <SubLine>{sub}</SubLine>
        </View>
      ) : null}
      <View style={styles.tabs}>
        <PlaceTabs value={place} onChange={onPlace} />
      </View>
    </View>
  );
}

type HeroProps = HomeProps & {
  /** The title's first words, in light letters, and its last one. */
  lead: string;
  tail?: string;
  /** Disables both calls. */
  videoDisabled?: boolean;
  /** Under the title, such as a `StatusStrip`. */
  strip?: ReactNode;
};

/** The home's header over the chat. The names have a row of their own: beside the buttons there is no room for two. */
export function RoomHero(props: HeroProps) {
  const { me, partner, lead, tail, onTitle, videoDisabled, strip, sub, place, onPlace, menu, ...calls } = props;
  const p = useDev2();
  const title = tail ? `${lead} ${tail}` : lead;
  const { line } = useTitleLine(title, { letter: 11.5, beside: 123, least: 0.7 });
  const aura = p.theme === 'dark' && [{ backgroundColor: p.page }, backgroundImage(gradient.roomAura(p))];
  return (
    <View style={[useHeaderEdges(), styles.hero, aura]}>
      <View style={styles.ends}>
        <RoomBack hero />
        <View style={styles.buttons}>
          <RoomCalls {...calls} disabled={videoDisabled} />
          {menu?.length ? <RoomMore items={menu} /> : null}
        </View>
      </View>
      <Press
        accessibilityRole="button"
        accessibilityLabel={infoLabel(title)}
        hitSlop={1}
        onPress={onTitle}
        style={[styles.row, styles.pair]}
      >
        <PairHexes me={me} partner={partner} size="row" />
        <View style={styles.words}>
          <DText s="title.header" weight="300" accessibilityRole="header" maxFontSizeMultiplier={MAX_GROWTH} {...line}>
            {lead}
            {tail ? <Text style={faceOf('600')}> {tail}</Text> : null}
          </DText>
          <SubLine>{sub}</SubLine>
        </View>
      </Press>
      {strip ? <View style={styles.strip}>{strip}</View> : null}
      <View style={styles.heroTabs}>
        <PlaceTabs value={place} onChange={onPlace} />
      </View>
    </View>
  );
}

const infoLabel = (title: string) => `${title}: couples info`;

function SubLine({ children }: { children?: string }) {
  const lines = useRoomyLine();
  const { muted } = useDev2();
  if (!children) return null;
  return (
    <DText s="small" color={muted} tabular numberOfLines={lines} style={styles.subLine}>
      {children.replaceAll(' · ', '\u00A0· ') /* no line begins with a dot */}
    </DText>
  );
}

type StripProps = {
  lead: string;
  /** In semibold, after the lead. */
  strong?: string;
  tail?: string;
  /** A green dot: this is now. */
  live?: boolean;
  /** At the end, with what it counts. */
  figure?: string;
  unit?: string;
  label: string;
  onPress?: () => void;
};

/** How the partner is doing, in one strip. */
export function StatusStrip({ lead, strong, tail, live, figure, unit, label, onPress }: StripProps) {
  const { fill, muted } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      disabled={!onPress}
      style={[styles.status, { backgroundColor: fill }]}
    >
      {live && <View style={styles.dot} />}
      <DText s="body.sm" numberOfLines={2} style={styles.words}>
        {lead}
        {strong ? <Text style={faceOf('600')}>{strong}</Text> : null}
        {tail}
      </DText>
      {figure ? (
        <DText s="figure.sm" numberOfLines={1}>
          {figure}
          {unit ? (
            <DText s="small" color={muted}>
              {` ${unit}`}
            </DText>
          ) : null}
        </DText>
      ) : null}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  ends: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  buttons: { flexDirection: 'row', gap: 8 },
  centred: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  centredTitle: { flexShrink: 1, minWidth: 0, textAlign: 'center' },
  words: { flex: 1, minWidth: 0 },
  title: { flex: 1, minWidth: 0 },
  subTitle: { fontSize: 16, lineHeight: 21 },
  pair: { marginTop: 10 },
  subLine: { marginTop: 2 },
  under: { marginTop: 4 }, // the round buttons reach further down than the title
  tabs: { marginTop: 14 },
  hero: { paddingBottom: 18 },
  strip: { marginTop: 14 },
  heroTabs: { marginTop: 18 },
  status: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 12,
    paddingHorizontal: 14,
    borderRadius: radius.md,
  },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: DEV2_BASE.dark.success },
});
