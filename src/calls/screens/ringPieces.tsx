/*
 * Draws the parts of a screen for an incoming call: the caller's face and name, a row of pills,
 * and the two round buttons to decline or answer. The parts hold no state and don't know about
 * each other; the screen that places them hands in texts and handlers. Colours come from the
 * `useDev2` theme, and both round buttons are built by the same private component, so they can't
 * drift apart in size or caption.
 */
import type { ReactNode, Ref } from 'react';
import { StyleSheet, type Text, View } from 'react-native';
import { PulseRings } from '@/design/motion';
import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Tone } from '@/design/tokens/dev2People';
import { space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { alpha } from '@/design/tokens/colourMaths';
import { IconHangUp, IconPhone, IconVideo } from '@/ui/dev2/icons';
import { PillButton } from '@/ui/parts/PillButton';
import { RoundButton } from '@/ui/parts/RoundButton';

/**
 * `title` is passed on to the name's text, so whoever owns the ref can reach that element.
 */
type FaceProps = { title: Ref<Text>; name: string; sub: string; uri: string | null | undefined; tone: Dev2Tone };

/** Who calls, and what kind of call it is. */
export function RingFace({ title, name, sub, uri, tone }: FaceProps) {
  // The name may take two lines and grows with the system's font size up to 1.25 times, so its 32
  // becomes 40 at most. An empty `sub` drops its line together with the margin.
  const { onDeep, body } = useDev2();
  return (
    <View style={styles.face}>
      <View style={styles.avatar}>
        <PulseRings size={112} />
        <RingedHex size={112} height={126} tone={tone} uri={uri} letter={name} letterSize={43} />
      </View>
      <DText
        ref={title}
        s="title.screen"
        weight="600"
        color={onDeep}
        numberOfLines={2}
        accessibilityRole="header"
        maxFontSizeMultiplier={1.25}
        style={styles.name}
      >
        {name}
      </DText>
      {sub !== '' && (
        <DText s="body.sm" color={body} style={styles.sub}>
          {sub}
        </DText>
      )}
    </View>
  );
}

export function RingPill({ label, onPress }: { label: string; onPress: () => void }) {
  const { onDeep } = useDev2();
  // Ground and text share one colour, the ground at an opacity of 0.12, so the label stays
  // readable on its own tint.
  const look = {
    box: [styles.pill, { backgroundColor: alpha(onDeep, 0.12) }],
    text: [dev2Text('body.sm'), styles.pillText],
    ink: onDeep,
    oneLine: true,
    reach: 52,
  };
  return <PillButton look={look} label={label} onPress={onPress} />;
}

export const RingPills = ({ children }: { children: ReactNode }) => <View style={styles.pills}>{children}</View>;

type ActionsProps = { video: boolean; disabled: boolean; onAnswer: () => void; onDecline: () => void };

/**
 * One `disabled` stops both buttons together, and also the rings around the answering one, which
 * would otherwise go on inviting a press. `video` changes the icon and the spoken label, but not
 * the visible caption.
 */
export function RingActions({ video, disabled, onAnswer, onDecline }: ActionsProps) {
  const p = useDev2();
  return (
    <View style={styles.actions}>
      <Action label="Decline" disabled={disabled} onPress={onDecline} ground={p.danger} lift={shadow.decline(p)}>
        <IconHangUp size={28} color={p.onDeep} />
      </Action>
      <Action
        label="Answer"
        spoken={video ? 'Answer video call' : 'Answer'}
        disabled={disabled}
        onPress={onAnswer}
        ground={p.answer}
        lift={shadow.answer(p)}
        pulse={!disabled}
      >
        {video ? <IconVideo size={28} color={p.onDeep} /> : <IconPhone size={26} color={p.onDeep} />}
      </Action>
    </View>
  );
}

/**
 * Button and rings take their size from here, so they keep matching when it changes.
 */
const DISC = 72;

type ActionProps = {
  label: string;
  /**
   * What a screen reader says in place of `label`; left out, it is the label itself.
   */
  spoken?: string;
  disabled: boolean;
  ground: string;
  lift: string;
  pulse?: boolean;
  onPress: () => void;
  children: ReactNode;
};

/**
 * The button already carries the spoken label, so the caption beneath is hidden from screen
 * readers, or they would read it twice. The rings come before the button and so lie under it where
 * they overlap.
 */
function Action({ label, spoken = label, disabled, ground, lift, pulse = false, onPress, children }: ActionProps) {
  const { onDeep } = useDev2();
  const look = { size: DISC, box: { backgroundColor: ground, boxShadow: lift }, ink: onDeep, dim: 1 };
  return (
    <View style={styles.action}>
      <View style={styles.avatar}>
        {pulse && <PulseRings size={DISC} colour={ground} />}
        <RoundButton look={look} label={spoken} disabled={disabled} onPress={onPress}>
          {children}
        </RoundButton>
      </View>
      <DText s="body.sm" color={onDeep} aria-hidden style={styles.caption}>
        {label}
      </DText>
    </View>
  );
}

/**
 * `avatar` centres the rings on the caller's face as well as on the round buttons, so a change to
 * it moves both.
 */
const styles = StyleSheet.create({
  face: { alignItems: 'center', paddingTop: 60 },
  avatar: { alignItems: 'center', justifyContent: 'center' },
  name: { marginTop: space.g18, fontSize: 32, lineHeight: 38, textAlign: 'center' },
  sub: { marginTop: space.g6, fontSize: 14, textAlign: 'center' },
  pills: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 8, marginTop: 22 },
  pill: { minHeight: 40, paddingVertical: space.g10, paddingHorizontal: space.g16 },
  pillText: { fontSize: 12.5 },
  actions: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 40, paddingBottom: 44 },
  action: { alignItems: 'center', gap: space.g10 },
  caption: { fontSize: 13 },
});
