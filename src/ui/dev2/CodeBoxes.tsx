/*
 * Puts the palette's look on CodeEntry, which gets the value and `onChange` untouched and draws
 * its places through the `box` callback. Box picks its colours from the character and from whether
 * it is the current one, then leaves the drawing to CodeBox.
 */
import { useSelectPop } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { shadow } from '@/design/tokens/dev2Shadows';
import { CodeEntry } from '../parts/CodeEntry';
import { CodeBox } from '../parts/CodeBox';

type Props = {
  value: string;
  /** Gets the cleaned code: digits, or letters as capitals and digits, and no more than there are boxes. */
  onChange: (value: string) => void;
  length?: number;
  letters?: boolean;
  label?: string;
  autoFocus?: boolean;
};

/** Takes a short code. */
export function CodeBoxes({ length = 6, letters = false, label = 'Code', autoFocus = false, ...code }: Props) {
  // The label also tells how far the code has come: "482" in six boxes reads "Code, 3 of 6".
  return (
    <CodeEntry
      {...code}
      length={length}
      letters={letters}
      autoFocus={autoFocus}
      label={`${label}, ${code.value.length} of ${length}`}
      box={(character, isCurrent) => <Box character={character} isCurrent={isCurrent} />}
    />
  );
}

function Box({ character, isCurrent }: { character: string | undefined; isCurrent: boolean }) {
  const palette = useDev2();
  const { accent, fill, hair } = palette;
  // Follows filled or empty, not the character itself, so putting one digit in place of another
  // doesn't change it.
  const pop = useSelectPop(character !== undefined);
  const look = {
    backgroundColor: character ? accent.wash : fill,
    borderColor: character || isCurrent ? accent.rule : hair.card,
    boxShadow: isCurrent ? shadow.focus(palette) : undefined,
  };
  return <CodeBox character={character} isCurrent={isCurrent} style={[look, pop]} />;
}
