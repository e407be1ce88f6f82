/*
 * Builds the look of a text field from the palette and a ground given by the caller, with parts
 * for rest, focus, error, text and cursor.
 */
import type { ViewStyle } from 'react-native';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius, size } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { faceOf } from '@/design/type/face';
import type { FieldLook } from '../parts/TextField';

const box = { minHeight: size.input, paddingHorizontal: 16, borderRadius: radius.md };
const text = { paddingVertical: 14, fontSize: 16, ...faceOf('400') };

/** A field on this ground. "ring" is a fainter sign that somebody writes in it. */
export function fieldLook(p: Dev2Palette, ground: ViewStyle, focus: 'glow' | 'ring' = 'glow'): FieldLook {
  const { accent, accentA } = p;
  // Both looks are built and one is picked by name. The ring has a weaker border, 0.55 against
  // 0.7, and a 4px halo without blur.
  const focused = {
    glow: { backgroundColor: accentA(0.16), borderColor: accentA(0.7), boxShadow: shadow.focus(p) },
    ring: { backgroundColor: accent.wash, borderColor: accentA(0.55), boxShadow: `0 0 0 4px ${accentA(0.1)}` },
  };
  // The ground comes after the measures, so it can override them.
  return {
    box: [box, ground],
    focused: focused[focus],
    wrong: { borderColor: p.warningRule },
    text: [text, { color: p.text }],
    placeholder: p.fainter,
    cursor: accent.base,
    selection: accentA(0.4),
  };
}
