import type { ReactNode } from 'react';
import type { ViewStyle } from 'react-native';
import type { Palette } from '@/design/tokens/palette';
import { control, layout, radius } from '@/design/tokens/sizes';
import type { Tick } from '../thread/ticks';

/** The corner of a bubble that points at its sender. */
export const TIGHT_CORNER = 4;

export type BubbleLook = {
  box: ViewStyle;
  ink: string;
  /** Times and other small words. */
  faint: string;
  quoted: string;
  quoteBar: string;
  /** Ticks once everybody has read it. */
  read: string;
};

/** What a bubble gets beside its own line. */
export type BubbleParts = {
  look: BubbleLook;
  /** Both stand with others' lines alone. */
  face?: ReactNode;
  name?: ReactNode;
  first: boolean;
  starred: boolean;
  tick?: Tick;
  onHold?: () => void;
  onRetry?: () => void;
};

const box: ViewStyle = {
  borderRadius: radius.lg,
  paddingHorizontal: layout.bubblePadX,
  paddingVertical: layout.bubblePadY,
};

const outlined = (ground: string, edge: string): ViewStyle => ({
  ...box,
  backgroundColor: ground,
  borderWidth: control.hairline,
  borderColor: edge,
});

export function ownLook(c: Palette, isOutlined: boolean): BubbleLook {
  if (isOutlined) {
    const look = { ...othersLook(c), quoteBar: c.gold, read: c.gold };
    return { ...look, box: outlined('transparent', c['rule.strong']) };
  }
  const faint = c['ink.on.muted'];
  const look = { ink: c['ink.on'], faint, quoted: faint, quoteBar: faint, read: c['tick.read'] };
  return { ...look, box: { ...box, backgroundColor: c.ink } };
}

export const othersLook = (c: Palette): BubbleLook => ({
  box: outlined(c['bg.raised'], c.rule),
  ink: c['text.primary'],
  faint: c['text.faint'],
  quoted: c['text.muted'],
  quoteBar: c['rule.strong'],
  read: c['text.faint'],
});
