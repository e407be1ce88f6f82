/*
 * Draws a person's card in one of two forms, chosen by whether the person carries a paused text.
 * Somebody who shares gets a glass card with place, distance and battery over a row of round
 * buttons; somebody paused gets a plain dashed row. What can be done comes in as optional
 * handlers, and a handler left out takes its button away. The large press area speaks the whole
 * card as one label, while the round buttons have labels of their own.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { toneRing } from '@/design/tokens/dev2People';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { DashedRow, GlassCard } from '@/ui/dev2/cards';
import { FeelingChip } from '@/ui/dev2/FeelingChip';
import { IconBell, IconBubble, IconPhone, IconSend } from '@/ui/dev2/icons';
import { BatteryGlyph } from './BatteryGlyph';
import type { CardBattery, CardPerson } from './cardPerson';
import { IconPin } from './icons';
import { PersonHex } from './PersonHex';
import { PlaceLine } from './PlaceLine';
import { RoundIcon } from './RoundIcon';

/**
 * Which handlers are given decides which buttons are drawn, so leave one out rather than pass an
 * empty function.
 */
type Actions = {
  onPress?: () => void;
  onMessage?: () => void;
  onCall?: () => void;
  onWhere?: () => void;
  onCheckIn?: () => void;
};

type Props = Actions & {
  person: CardPerson;
  /** What is shown may be out of date. */
  dim?: boolean;
};

/** Somebody at a glance, with what can be done with them. */
export function PersonCard({ person, dim = false, ...actions }: Props) {
  // The test is for undefined and not for falsy, so an empty paused text still counts as paused.
  // Paused people are not dimmed.
  return person.paused === undefined ? (
    <SharingPerson person={person} dim={dim} {...actions} />
  ) : (
    <PausedPerson person={person} {...actions} />
  );
}

/**
 * The paused form offers the page and a message, and other handlers given to the card have no
 * effect.
 */
type PausedProps = Pick<Actions, 'onPress' | 'onMessage'> & { person: Extract<CardPerson, { paused: string }> };

function PausedPerson({ person, onPress, onMessage }: PausedProps) {
  const { muted, faint } = useDev2();
  const { userId, name, tone, paused } = person;
  // The row and the bell button call the same handler. Without it the row is disabled and the bell
  // is gone.
  return (
    <DashedRow>
      <Press
        accessibilityRole="button"
        accessibilityLabel={`${name}, ${paused}`}
        onPress={onPress}
        disabled={!onPress}
        style={styles.paused}
      >
        <PersonHex size={44} userId={userId} name={name} tone={tone} />
        <View style={styles.words}>
          <DText s="name" color={muted} numberOfLines={1}>
            {name}
          </DText>
          <DText s="meta" color={faint} tabular>
            {paused}
          </DText>
        </View>
      </Press>
      {onMessage && <RoundIcon label={`Message ${name}`} icon={IconBubble} onPress={onMessage} />}
      {onPress && <RoundIcon label={`${name}'s page`} icon={IconBell} onPress={onPress} />}
    </DashedRow>
  );
}

/**
 * The dim flag is required here because the default has already been filled in above.
 */
type SharingProps = Actions & { person: Exclude<CardPerson, { paused: string }>; dim: boolean };

function SharingPerson({ person, dim, onPress, ...actions }: SharingProps) {
  const palette = useDev2();
  const { userId, name, tone, feeling, line, when, figure, battery, live } = person;
  // A value "2.4" with the unit "km" is spoken as "2.4 km". A null unit leaves the value alone,
  // and no figure leaves nothing to speak.
  const far = figure && [figure.value, figure.unit].filter(Boolean).join(' ');
  // Dim wins over live: the dot is then muted, whether or not the person is live. Otherwise
  // somebody live gets a dot in their own tone, and somebody who is not gets none.
  const dot = dim ? palette.muted : live && toneRing(tone, palette);
  // The card has no padding of its own, so the press area reaches its edges and the parts inside
  // bring their own spacing. The buttons stand outside the press area, which keeps them apart as
  // targets.
  return (
    <GlassCard padding={0}>
      <View style={dim && styles.dim}>
        <Press
          accessibilityRole="button"
          accessibilityLabel={[name, feeling?.label, line, far, battery?.label, when].filter(Boolean).join(', ')}
          onPress={onPress}
          disabled={!onPress}
          style={styles.top}
        >
          <PersonHex size={44} userId={userId} name={name} tone={tone} dot={dot} />
          <View style={styles.words}>
            <View style={styles.named}>
              <DText s="name" weight="600" numberOfLines={1} style={styles.name}>
                {name}
              </DText>
              {feeling && <FeelingChip word={feeling.word} label={feeling.label} />}
            </View>
            {line !== '' && <PlaceLine>{line}</PlaceLine>}
          </View>
          <View style={styles.figures}>
            {figure && <Figure {...figure} />}
            {battery && <Battery {...battery} />}
          </View>
        </Press>
        <ActionRow name={name} when={when} {...actions} />
      </View>
    </GlassCard>
  );
}

/**
 * A null unit means the value is words rather than a measure, so it is set like other small text.
 */
function Figure({ value, unit }: { value: string; unit: string | null }) {
  const { muted, faint } = useDev2();
  if (unit === null) {
    return (
      <DText s="meta" color={muted} tabular>
        {value}
      </DText>
    );
  }
  // The unit sits inside the value's text, so both share a baseline and are cut as one line. The
  // space belongs to the unit.
  return (
    <DText s="figure.sm" numberOfLines={1}>
      {value}
      <DText s="small" color={faint}>
        {` ${unit}`}
      </DText>
    </DText>
  );
}

/**
 * The glyph draws the level and the text shows the percentage; the label goes unused here, as the
 * card has already spoken it.
 */
function Battery({ level, pct, low }: CardBattery) {
  const { warning, muted } = useDev2();
  return (
    <View style={styles.battery}>
      <BatteryGlyph level={level} low={low} />
      <DText s="small" color={low ? warning : muted} tabular>
        {`${pct}%`}
      </DText>
    </View>
  );
}

type ActionRowProps = Omit<Actions, 'onPress'> & { name: string; when: string | null };

function ActionRow({ name, when, onMessage, onCall, onWhere, onCheckIn }: ActionRowProps) {
  const { hair, faint } = useDev2();
  // With no handler the whole row goes, and the time with it. The time is still part of the card's
  // spoken label.
  if (!onMessage && !onCall && !onWhere && !onCheckIn) return null;
  return (
    <View style={[styles.actions, { borderTopColor: hair.soft }]}>
      {onMessage && <RoundIcon label={`Message ${name}`} icon={IconBubble} onPress={onMessage} />}
      {onCall && <RoundIcon label={`Call ${name}`} icon={IconPhone} onPress={onCall} />}
      {onWhere && <RoundIcon label={`Where ${name} is`} icon={IconPin} onPress={onWhere} />}
      {onCheckIn && <RoundIcon label={`Send ${name} a check-in`} icon={IconSend} filled onPress={onCheckIn} />}
      {when && (
        <DText s="small" color={faint} tabular numberOfLines={1} style={styles.when}>
          {when}
        </DText>
      )}
    </View>
  );
}

/**
 * The time is pushed to the far end by its auto margin, however many buttons there are. The name
 * shrinks, and the feeling may wrap below it.
 */
const styles = StyleSheet.create({
  dim: { opacity: 0.6 },
  top: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    paddingVertical: space.cardPad,
    paddingHorizontal: space.cardPadX,
  },
  paused: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  words: { flex: 1, minWidth: 0, gap: space.g4 },
  named: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.g8, rowGap: space.g4 },
  name: { flexShrink: 1 },
  figures: { alignItems: 'flex-end', gap: space.g4 },
  battery: { flexDirection: 'row', alignItems: 'center', gap: space.g4 },
  actions: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g10,
    marginHorizontal: space.cardPadX,
    paddingVertical: space.g10,
    borderTopWidth: 1,
  },
  when: { flexShrink: 1, marginLeft: 'auto' },
});
