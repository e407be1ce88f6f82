/*
 * Draws the page on which a trivia game is put together, and hands the finished choice to the
 * caller. `Setup` holds two pieces of state: the choice, and the filter group that is open. The
 * open group decides which level of tiles is drawn, but opening or closing one leaves the choice
 * alone. Both levels get the same choice and setter, so a tap in either replaces the one value
 * that the start pill passes on. The clock isn't kept here: its value comes in by props and its
 * changes go straight back out.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FILTER_GROUPS, MIXED, type TriviaFilter } from '@/games/content/triviaFilter';
import { TAG_TOPIC } from '@/games/content/triviaWords';
import { Basketball } from '@/games/kit/glyphs/icons';
import { TriviaScope, useTrivia } from '@/games/kit/look/gameLook';
import { LengthCard } from '@/games/kit/trivia/LengthCard';
import { SectionLabel, SetupHead } from '@/games/kit/trivia/setupHeads';
import { CategoryTile, useTileWidth } from '@/games/kit/trivia/tiles';
import { StartPill, TopRow } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { PartyPage } from '@/games/party/page/PartyPage';
import type { SetupProps } from '@/games/sessions/live/gameProps';
import type { TriviaChoice } from '@/games/sessions/model/triviaChoice';

type Props = SetupProps & {
  /**
   * Only picks the look that `TriviaScope` provides; it is taken off before the rest goes to
   * `Setup`.
   */
  mode: 'group' | 'couple';
  /** The room's name. */
  where: string;
  /** Who is here, shown under the headline. */
  people?: ReactNode;
  /** The built-in packs. */
  packs: readonly { id: string; title: string }[];
  /** "Mixed" without one. */
  initial?: TriviaChoice;
  /** Absent where there is no clock to choose. */
  clock?: { timed: boolean; onChange: (timed: boolean) => void };
  lengthHint: string;
  footnote?: string;
  /**
   * Gets the category or pack alone. The length isn't part of it, and a chosen clock has already
   * gone out through `clock.onChange`.
   */
  onStart: (choice: TriviaChoice) => void;
};

/**
 * Serves twice: as the choice when `initial` is absent, and as what the first tile sets.
 */
const ANYTHING: TriviaChoice = { kind: 'bank', filter: MIXED, label: 'Mixed' };
/**
 * Feeds the pill, the card's title and its single step. It isn't passed to `onStart`, so another
 * number here changes what is shown and not what is dealt.
 */
const LENGTH = 10;

/** Where a trivia game is put together, for a circle and for a couple. */
export const TriviaSetup = ({ mode, ...setup }: Props) => (
  <TriviaScope mode={mode}>
    <Setup {...setup} />
  </TriviaScope>
);

function Setup({
  where,
  onBack,
  people,
  packs,
  initial = ANYTHING,
  clock,
  lengthHint,
  busy,
  error,
  footnote,
  onStart,
}: Omit<Props, 'mode'>) {
  // `initial` counts on the first render only; a later change of the prop doesn't move a choice
  // that is already held.
  const [choice, setChoice] = useState(initial);
  // Null draws the first level. Picking an option doesn't reset this, so the group stays open
  // until its back tile is pressed.
  const [open, setOpen] = useState<Group | null>(null);
  const foot = (
    <StartPill
      label={busy ? 'Starting…' : `Start · ${LENGTH} questions`}
      onPress={() => onStart(choice)}
      disabled={busy}
    />
  );
  // While busy there is no setter, and the tiles then get no `onPress`. That keeps the shown
  // choice equal to the one just handed to `onStart`. The back tile of an open group still works.
  const tiles = { choice, onChoose: busy ? undefined : setChoice };
  return (
    <PartyPage top={<TopRow onBack={onBack} where={where} />} foot={foot}>
      <SetupHead />
      {people ? <View style={styles.people}>{people}</View> : null}
      <SectionLabel label={open?.title ?? 'Category'} />
      <View accessibilityRole="radiogroup" accessibilityLabel={open?.title ?? 'Category'} style={styles.tiles}>
        {open ? (
          <GroupTiles group={open} onClose={() => setOpen(null)} {...tiles} />
        ) : (
          <FirstTiles packs={packs} onOpen={busy ? undefined : setOpen} {...tiles} />
        )}
      </View>
      {clock && <ClockTiles {...clock} busy={busy} />}
      <SectionLabel label="Length" />
      <LengthCard title={`Marathon · ${LENGTH} questions`} hint={lengthHint} value={LENGTH} steps={[LENGTH]} />
      <View style={styles.lines}>
        {error && <TriviaLine tone="error">{error}</TriviaLine>}
        {footnote && <TriviaLine>{footnote}</TriviaLine>}
      </View>
    </PartyPage>
  );
}

type Group = (typeof FILTER_GROUPS)[number];
type TilesProps = { choice: TriviaChoice; onChoose?: (choice: TriviaChoice) => void };

/**
 * Looked up by a group's key without a fallback, so a group with a new key needs an entry here to
 * pass the type check.
 */
const GROUP_GLYPHS = { sport: '⚽', category: '✦', continent: '✈', era: '◎', difficulty: '#' } as const;
/**
 * Keyed by any string, unlike the glyphs of the groups: a pack that isn't listed gets '✦' where it
 * is drawn.
 */
const PACK_GLYPHS: Readonly<Record<string, string>> = {
  general: '✦',
  screen: '♫',
  food: '◒',
  travel: '✈',
  science: '✳',
  africa: '◉',
};

type FirstProps = TilesProps & Pick<Props, 'packs'> & { onOpen?: (group: Group) => void };

/**
 * Shows "Mixed", then a tile for each filter group, then the packs. Group tiles open a second
 * level, while the others set the choice at once.
 */
function FirstTiles({ choice, onChoose, packs, onOpen }: FirstProps) {
  const width = useTileWidth(3);
  // A pack has no filter. Null then matches neither "Mixed" nor an option of a group, so only the
  // pack's own tile can be lit.
  const filter = choice.kind === 'bank' ? choice.filter : null;
  return (
    <>
      <CategoryTile
        glyph="?"
        label={ANYTHING.label}
        on={filter === MIXED}
        onPress={onChoose && (() => onChoose(ANYTHING))}
        width={width}
      />
      {FILTER_GROUPS.map((group) => {
        // A closed group still shows what was picked inside it: after an option labelled "Food",
        // its tile is lit and reads "Food" in place of the group's title.
        const isIn = group.options.some((option) => option.filter === filter);
        return (
          <CategoryTile
            key={group.key}
            glyph={GROUP_GLYPHS[group.key]}
            label={isIn ? choice.label : group.title}
            on={isIn}
            onPress={onOpen && (() => onOpen(group))}
            width={width}
          />
        );
      })}
      {packs.map(({ id, title }) => (
        <CategoryTile
          key={id}
          glyph={PACK_GLYPHS[id] ?? '✦'}
          label={title}
          on={choice.kind === 'pack' && choice.id === id}
          onPress={onChoose && (() => onChoose({ kind: 'pack', id, label: title }))}
          width={width}
        />
      ))}
    </>
  );
}

const SUBJECT_GLYPHS: Readonly<Record<string, string>> = {
  'category.music': '♫',
  'category.film-tv': '▶',
  'category.food': '✈',
  'category.geography': '✈',
};

/** Null for basketball, which no character shows. */
function glyphOf(group: Group['key'], filter: TriviaFilter): string | null {
  // The whole filter is the key here, so 'category.music' gives '♫' and a subject that isn't
  // listed gives '✦'.
  if (group === 'category') return SUBJECT_GLYPHS[filter] ?? '✦';
  if (group !== 'sport') return GROUP_GLYPHS[group];
  // Cuts the filter at its dots: one such as 'sport.basketball' gives the kind 'sport' and the
  // value 'basketball', and so ends in null.
  const [kind, value = ''] = filter.split('.');
  // A tag is first turned into its topic, while the value of any other kind is taken as it is. A
  // tag without a topic gives undefined and falls through to '✦'.
  const sport = kind === 'tag' ? (TAG_TOPIC as Readonly<Record<string, string>>)[value] : value;
  if (sport === 'basketball') return null;
  return sport === 'football' ? '⚽' : '✦';
}

/**
 * A component of its own because the colours come from a hook, which the plain function `glyphOf`
 * can't call. It stands in wherever that function answers null.
 */
function Ball({ on }: { on: boolean }) {
  const { ink, w } = useTrivia();
  return <Basketball size={16} color={on ? ink : w(0.85)} />;
}

function GroupTiles({ group, choice, onChoose, onClose }: TilesProps & { group: Group; onClose: () => void }) {
  const width = useTileWidth(3);
  return (
    <>
      <CategoryTile glyph="‹" label="All categories" on={false} onPress={onClose} width={width} />
      {group.options.map(({ filter, label }) => {
        // The kind is checked first, since only a bank choice has a filter to compare. With a pack
        // chosen, no option is lit.
        const isOn = choice.kind === 'bank' && choice.filter === filter;
        return (
          <CategoryTile
            key={filter}
            glyph={glyphOf(group.key, filter) ?? <Ball on={isOn} />}
            label={label}
            on={isOn}
            onPress={onChoose && (() => onChoose({ kind: 'bank', filter, label }))}
            width={width}
          />
        );
      })}
    </>
  );
}

/**
 * Keeps no state: after a tap the lit tile changes only when the parent passes a new `timed`.
 */
function ClockTiles({ timed, onChange, busy }: NonNullable<Props['clock']> & { busy: boolean }) {
  const width = useTileWidth(3);
  return (
    <>
      <SectionLabel label="Clock" />
      <View accessibilityRole="radiogroup" accessibilityLabel="Clock" style={styles.tiles}>
        <CategoryTile
          glyph="◎"
          label="Untimed"
          on={!timed}
          onPress={busy ? undefined : () => onChange(false)}
          width={width}
        />
        <CategoryTile
          glyph="▶"
          label="Timed"
          on={timed}
          onPress={busy ? undefined : () => onChange(true)}
          width={width}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  people: { marginTop: 18 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  lines: { gap: 8, marginTop: 14 },
});
