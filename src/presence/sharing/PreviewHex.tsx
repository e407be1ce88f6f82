import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';

type Props = {
  /** The user's name, of which the first letter shows. */
  letter: string;
  uri: string | null;
};

/** The user as the others see them. */
export function PreviewHex({ letter, uri }: Props) {
  const { accent } = useDev2();
  return (
    <RingedHex
      size={40}
      height={45}
      letter={letter}
      uri={uri}
      letterSize={15}
      ring={accent.text}
      ringWidth={2.5}
      bg={accent.wash}
      fg={accent.text}
    />
  );
}
