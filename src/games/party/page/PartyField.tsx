/*
 * Gives the shared text field the colours of the game's theme, and passes all other props through.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { faceOf } from '@/design/type/face';
import { useTrivia } from '@/games/kit/look/gameLook';
import { TextField, type TextFieldProps } from '@/ui/parts/TextField';

/**
 * `look` is left out because it is built here; `box` is the way to adjust the outside.
 */
type Props = Omit<TextFieldProps, 'look'> & {
  /** Without a box, where the card around it is one. */
  bare?: boolean;
  box?: StyleProp<ViewStyle>;
};

/** Where players write. */
export function PartyField({ bare = false, box, ...field }: Props) {
  const { acc, ink, w } = useTrivia();
  // Without this the border colour below has no width to show on, so a bare field draws no edge,
  // focused or not. `box` comes last in the list and wins over both.
  const edge = bare ? null : { borderWidth: 1, borderRadius: 18, paddingHorizontal: 16, backgroundColor: w(0.06) };
  return (
    <TextField
      {...field}
      look={{
        box: [edge, { borderColor: w(0.16), minHeight: 48 }, box],
        focused: { borderColor: acc },
        text: [faceOf('400'), { fontSize: 16, lineHeight: 22, color: ink, paddingVertical: 12 }],
        placeholder: w(0.5),
        cursor: acc,
        selection: acc,
      }}
    />
  );
}
