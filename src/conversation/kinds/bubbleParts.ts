import type { ReactNode } from 'react';
import type { ViewStyle } from 'react-native';
import type { Palette } from '@/design/tokens/palette';
import { control, layout, radius } from '@/design/tokens/sizes';
import type { Tick } from '../thread/ticks';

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
  /** The look's own, which points at the sender where a run begins. */
  box: ViewStyle;
  /** Both stand with others' lines alone. */
  face?: ReactNode;
  name?: ReactNode;
  starred: boolean;
  tick?: Tick;
  onHold?: () => void;
  onRetry?: () => void;
};

type Corner = 'TopLeft' | 'TopRight' | 'BottomLeft' | 'BottomRight';

/** A box with one tight corner, which points at the sender. */
export const pointed = (by: ViewStyle, corner: Corner): ViewStyle => ({ ...by, [`border${corner}Radius`]: 4 });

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
