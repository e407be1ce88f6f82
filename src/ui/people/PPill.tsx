/*
 * Draws a compact PillButton whose colours come from its kind and whose padding comes from its
 * size. A press goes through useBusy, which hands back the busy flag and the handler that the
 * button gets. While busy, the pill is also drawn at half opacity.
 */
import type { ReactNode } from 'react';
import { StyleSheet, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { PillButton } from '../parts/PillButton';
import { useBusy } from '../useBusy';
import { destroyInk } from './inks';

type Kind = 'accent' | 'sunken' | 'outline' | 'destroy' | 'wash' | 'raised' | 'plain';

type Props = {
  /**
   * The return type is unknown, so a handler may return a promise to wait for or nothing at all.
   */
  label: string;
  /** The pill is busy until the promise that this returns has settled. */
  onPress?: () => unknown;
  kind?: Kind;
  size?: 'sm' | 'md' | 'lg';
  icon?: ReactNode;
  disabled?: boolean;
  accessibilityLabel?: string;
  fontSize?: number;
};

/** A small button that waits for what it has started. */
export function PPill({ label, onPress, kind = 'sunken', size = 'sm', icon, disabled, fontSize, ...rest }: Props) {
  const palette = useDev2();
  // The button must get press, not onPress itself, or the busy flag would not follow the action.
  const { busy, press } = useBusy(onPress);
  const { surface, ink, weight } = looks[kind](palette);
  // Only lg takes the larger text style. A fontSize from the caller is laid over this later and
  // changes the size alone: the line height stays 17.
  const text = [dev2Text(size === 'lg' ? 'body.sm' : 'meta', { weight }), styles.label];
  return (
    <PillButton
      {...rest}
      look={{
        box: [styles.pill, styles[size], surface],
        text: fontSize === undefined ? text : [text, { fontSize }],
        ink,
        gap: 6,
        unmarked: true,
      }}
      label={label}
      icon={icon}
      busy={busy}
      onPress={press}
      disabled={disabled}
      style={busy && styles.dimmed}
    />
  );
}

type Look = { surface?: ViewStyle; ink: string; weight: string };

/**
 * These surfaces come last in the box, so their border colour replaces the transparent one of the
 * base style. Kinds that name no border colour, such as accent and sunken, keep the transparent
 * edge.
 */
const looks: Record<Kind, (p: Dev2Palette) => Look> = {
  accent: (p) => ({ surface: { backgroundColor: p.accent.base }, ink: p.onAccent, weight: '600' }),
  sunken: (p) => ({ surface: { backgroundColor: p.sunken }, ink: p.text, weight: '400' }),
  outline: (p) => ({ surface: { borderColor: p.warningRule }, ink: p.warning, weight: '400' }),
  destroy: (p) => ({ surface: { borderColor: p.warningRule }, ink: destroyInk(p), weight: '400' }),
  wash: (p) => ({ surface: edged(p.accent.wash, p.accentA(0.4)), ink: p.accent.text, weight: '400' }),
  raised: (p) => ({ surface: edged(p.raised, p.over(0.06)), ink: p.body, weight: '400' }),
  plain: (p) => ({ surface: edged(p.raised, p.over(0.09)), ink: p.text, weight: '400' }),
};

/**
 * Sets colours only, as the width of the border already stands in the pill's base style.
 */
const edged = (ground: string, edge: string): ViewStyle => ({ backgroundColor: ground, borderColor: edge });

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'flex-start',
    minHeight: 33,
    borderRadius: radius.pill,
    borderWidth: 1, // also where it doesn't show: pills of all kinds are equally high
    borderColor: 'transparent',
  },
  sm: { paddingVertical: 7, paddingHorizontal: 12 },
  md: { paddingVertical: 8, paddingHorizontal: 13 },
  lg: { paddingVertical: 9, paddingHorizontal: 14 },
  label: { lineHeight: 17 },
  dimmed: { opacity: 0.5 },
});
