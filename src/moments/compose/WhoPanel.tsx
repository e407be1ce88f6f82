/*
 * Shows who will see a moment and holds the button that shares it. Choices and results come in as
 * props and presses go out through callbacks, so nothing is kept here. The panel draws the
 * heading, the count, any failure and the button; the presets and people are drawn by a part of
 * their own, which is left out when folded. Since both can say that there is nobody, they share
 * one test for that, so it is said once.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter, Shimmer } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { radius, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { edged } from '@/ui/dev2/buttonLook';
import { IconSend } from '@/ui/dev2/icons';
import { PillButton } from '@/ui/parts/PillButton';
import { SideStrip } from '@/ui/parts/SideStrip';
import { type MomentAudience, NOBODY } from '../audience/audience';
import { type CanvasPerson, Person } from './Person';

/**
 * In the order shown. The constant types let the compiler check that each key is a mode the
 * audience knows.
 */
const PRESETS = [
  { key: 'everyone', label: 'Everyone' },
  { key: 'circle', label: 'My circle' },
  { key: 'except', label: 'Except…' },
  { key: 'only', label: 'Only…' },
] as const;

type Preset = MomentAudience['mode'];

/**
 * Kept apart from the panel's own props so that the same object can go whole to the choices and to
 * the test for nobody.
 */
type ChoicesProps = {
  preset: Preset;
  onPreset: (preset: Preset) => void;
  /**
   * Everyone who could be chosen, whether or not they are included at present.
   */
  people: readonly CanvasPerson[];
  /** The user ids of those who would see the moment. */
  included: ReadonlySet<string>;
  onPerson: (userId: string) => void;
  loading: boolean;
  /** What went wrong. */
  failed: string | null;
};

/**
 * Adds what concerns the panel as a whole. The two layout flags are independent: folded takes the
 * choices away, tight puts heading and button side by side.
 */
export type WhoPanelProps = ChoicesProps & {
  /** Shows how many see it, and hides what would change that. */
  folded: boolean;
  /** Folded into a single row. */
  tight: boolean;
  busy: boolean;
  onShare: () => void;
};

/** Who sees the moment, and what sends it off. */
export function WhoPanel({ folded, tight, busy, onShare, ...choices }: WhoPanelProps) {
  const p = useDev2();
  const { bottom } = useSafeAreaInsets();
  const { people, included, failed } = choices;
  // True when the choices are on screen and already say that there is nobody, so the same message
  // isn't repeated under them. When folded they aren't there, and the panel has to say it itself.
  const isLonely = !folded && hasNobody(choices); // which is said there
  // Counted over the listed people rather than by the size of the set, so an included id that
  // isn't listed doesn't count. With five people and three ids, one of them unlisted, it reads "2
  // of 5".
  const count = people.filter(({ userId }) => included.has(userId)).length;
  return (
    <Enter
      index={1}
      style={[
        styles.panel,
        tight && styles.tight,
        {
          paddingBottom: bottom + (tight ? space.g8 : space.g14),
          backgroundColor: alpha(p.raised2, 0.92),
          borderTopColor: p.hair.soft,
        },
      ]}
    >
      {!tight && <View style={[styles.grab, { backgroundColor: p.over(0.25) }]} />}
      <View style={tight ? styles.beside : styles.head}>
        <DText s="section" accessibilityRole="header" style={[styles.title, !tight && styles.rest]}>
          Who sees this
        </DText>
        {people.length > 0 && (
          <DText s="meta" tabular color={p.accent.text}>
            {`${count} of ${people.length}`}
          </DText>
        )}
      </View>
      {!folded && <Choices {...choices} />}
      {failed !== null && !(isLonely && failed === NOBODY) && (
        <DText s="small" color={p.warning} accessibilityLiveRegion="assertive">
          {failed}
        </DText>
      )}
      <PillButton
        look={{
          box: [tight && styles.small, { backgroundColor: p.accent.base }],
          text: dev2Text('button'),
          ink: p.onAccent,
          unmarked: true,
        }}
        label="Share moment"
        trailing={<IconSend color={p.onAccent} />}
        busy={busy}
        onPress={onShare}
        style={busy && styles.busy}
      />
    </Enter>
  );
}

/**
 * Nobody means that loading is over, the list is empty and nothing else went wrong. After another
 * failure an empty list proves nothing, so this is false and the failure is shown instead.
 */
const hasNobody = ({ people, loading, failed }: ChoicesProps) =>
  !loading && people.length === 0 && (failed === null || failed === NOBODY);

/**
 * The presets are there in every case. Below them comes one of three: placeholders while loading,
 * a word about having nobody, or the people. An empty list after another failure draws nothing
 * here, as the panel shows that message.
 */
function Choices(props: ChoicesProps) {
  const { preset, onPreset, people, included, onPerson, loading, failed } = props;
  const p = useDev2();
  // The words about nobody are the same in both cases, but they are muted and silent as a plain
  // fact, and in the warning colour and announced at once when they came as a failure.
  return (
    <>
      <SideStrip
        role="radiogroup"
        aria-label="Who sees it"
        margin={space.gutter}
        reach={5}
        contentContainerStyle={styles.presets}
      >
        {PRESETS.map(({ key, label }) => {
          // Follows from the preset passed in, so a press shows as chosen after the owner has
          // taken it over.
          const isOn = key === preset;
          return (
            <PillButton
              key={key}
              accessibilityRole="radio"
              aria-checked={isOn}
              look={{
                box: [styles.preset, isOn ? edged(p.accent.wash, p.accent.rule) : edged(p.raised, 'transparent')],
                text: dev2Text('meta'),
                ink: isOn ? p.accent.text : p.body,
              }}
              label={label}
              onPress={() => onPreset(key)}
            />
          );
        })}
      </SideStrip>
      {loading ? (
        <View accessible role="group" accessibilityLabel="Loading people" style={styles.loading}>
          {[0, 1, 2, 3].map((place) => (
            <View key={place} style={styles.toCome}>
              <Shimmer width={40} height={45} radius={12} />
              <DText s="micro"> </DText>
            </View>
          ))}
        </View>
      ) : people.length === 0 ? (
        hasNobody(props) && (
          <DText
            s="body.sm"
            color={failed === null ? p.muted : p.warning}
            accessibilityLiveRegion={failed === null ? 'none' : 'assertive'}
          >
            {NOBODY}
          </DText>
        )
      ) : (
        <SideStrip margin={space.gutter} contentContainerStyle={styles.people}>
          {people.map((person) => (
            <Person
              key={person.userId}
              person={person}
              on={included.has(person.userId)}
              onPress={() => onPerson(person.userId)}
            />
          ))}
        </SideStrip>
      )}
    </>
  );
}

/**
 * The placeholders are 40 by 45, like a person's hexagon, and both rows start 2 down, so the panel
 * keeps its height when the people arrive. Those 2 also give the tick's badge its room at the top.
 */
const styles = StyleSheet.create({
  panel: {
    gap: space.g12,
    paddingTop: space.g10,
    paddingHorizontal: space.gutter,
    borderTopWidth: 1,
    borderTopLeftRadius: radius.xl,
    borderTopRightRadius: radius.xl,
  },
  tight: { flexDirection: 'row', alignItems: 'center', paddingTop: space.g8 },
  grab: { alignSelf: 'center', width: 36, height: 4, borderRadius: 2 },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  beside: { flex: 1, minWidth: 0 },
  title: { fontSize: 18, lineHeight: 22 },
  rest: { flex: 1, minWidth: 0 },
  presets: { gap: space.g8 },
  preset: { minHeight: 34, paddingHorizontal: space.g14 },
  loading: { flexDirection: 'row', gap: space.g14, paddingTop: 2 },
  /** As high as a person. */
  toCome: { gap: space.g5 },
  people: { gap: space.g8, paddingTop: 2 },
  small: { paddingHorizontal: space.g18 },
  busy: { opacity: 0.6 },
});
