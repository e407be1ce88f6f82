/*
 * Draws a themed text field for a link, with a glyph before the text and a paste button after it.
 * It holds no state: the text and its changes pass through `input`, and the button only calls
 * `onPaste`, so reading the clipboard and storing the result fall to the caller. Colours are taken
 * from the theme on each render, while sizes and spacing come from the static sheet.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useCouplesInk } from '@/couples/kit/couplesInk';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { faceOf } from '@/design/type/face';
import { PillButton } from '@/ui/parts/PillButton';
import { TextField, type TextFieldProps } from '@/ui/parts/TextField';

type Props = {
  glyph: ReactNode;
  /**
   * The props left out are set by LinkField itself after `input` is spread, so a caller cannot
   * pass one and have it silently replaced.
   */
  input: Omit<TextFieldProps, 'look' | 'leading' | 'trailing' | 'wrong'>;
  onPaste: () => void;
  pasteLabel: string;
  pasteDisabled?: boolean;
  /** What stands in it is wrong. */
  error?: boolean;
};

/** For a link, with a button that takes it from the clipboard. */
export function LinkField({ glyph, input, onPaste, pasteLabel, pasteDisabled, error }: Props) {
  const p = useDev2();
  const { leave } = useCouplesInk();
  const look = {
    box: [styles.box, { backgroundColor: p.raised, borderColor: p.hair.base }],
    focused: { borderColor: p.accentA(0.55) },
    wrong: { borderColor: leave },
    text: [styles.text, { color: p.text }],
    placeholder: p.faint,
    cursor: p.accent.base,
    selection: p.accentA(0.4),
  };
  const button = {
    box: [styles.paste, { backgroundColor: p.pageDeep }],
    text: dev2Text('meta', { weight: '600' }),
    ink: p.body,
    dim: 0.55,
  };
  return (
    <TextField
      {...input}
      look={look}
      wrong={error}
      leading={glyph}
      trailing={<PillButton look={button} label={pasteLabel} onPress={onPaste} disabled={pasteDisabled} />}
    />
  );
}

const styles = StyleSheet.create({
  box: {
    gap: space.g10,
    minHeight: 52,
    paddingLeft: space.g14,
    paddingRight: space.g6,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  text: { paddingVertical: space.g12, fontSize: 14, ...faceOf('400') },
  paste: { minHeight: 38, paddingHorizontal: space.g14 },
});
