import { useDev2 } from '@/design/theme/Dev2Scope';
import { CodeEntry } from '../parts/CodeEntry';
import { CodeBox } from '../parts/CodeBox';

type Props = {
  value: string;
  /** Gets capitals and digits alone, and no more than there are boxes. */
  onChange: (value: string) => void;
  length?: number;
  /** Finds the code in a longer text that was pasted. */
  findIn?: (text: string) => string;
  autoFocus?: boolean;
  error?: boolean;
};

/** Takes an invite code. */
export function CodeBoxes({ length = 6, autoFocus = false, error = false, ...code }: Props) {
  return (
    <CodeEntry
      {...code}
      length={length}
      letters
      autoFocus={autoFocus}
      label="Invite code"
      hint="Type the 6-character code from the person who invited you"
      box={(character, isCurrent) => <Box character={character} isCurrent={isCurrent} isWrong={error} />}
    />
  );
}

type BoxProps = { character: string | undefined; isCurrent: boolean; isWrong: boolean };

function Box({ character, isCurrent, isWrong }: BoxProps) {
  const { accent, accentA, over, warningRule } = useDev2();
  const edge = character || isCurrent ? accentA(0.55) : over(0.14);
  const look = {
    maxWidth: 64,
    backgroundColor: character ? accent.wash : over(0.06),
    borderColor: isWrong ? warningRule : edge,
  };
  return <CodeBox character={character} isCurrent={isCurrent} style={look} />;
}
