/*
 * Draws a row of small avatars from the start of a list, each later one pulled left over the one
 * before. With the defaults, four people take 22 + 3 × 16 = 70 across.
 */
import { View } from 'react-native';
import type { Dev2Tone } from '@/design/tokens/dev2People';
import { Hex } from './Hex';

/**
 * `id` serves as the React key, so it must be unique within the list.
 */
type Person = { id: string; tone?: Dev2Tone; letter?: string | null; uri?: string | null; dim?: boolean };

type Props = {
  people: readonly Person[];
  size?: number;
  overlap?: number;
  /** How many show. */
  max?: number;
  accessibilityLabel?: string;
};

/** The first of several people, one over the other. */
export function HexStack({ people, size = 22, overlap = 6, max = 4, accessibilityLabel }: Props) {
  // An empty list draws nothing, not even a labelled box.
  if (people.length === 0) return null;
  return (
    <View
      accessible={accessibilityLabel !== undefined}
      role={accessibilityLabel ? 'group' : undefined}
      accessibilityLabel={accessibilityLabel}
      style={{ flexDirection: 'row' }}
    >
      {people.slice(0, max).map(({ id, tone, letter, uri, dim }, i) => (
        <Hex
          key={id}
          size={size}
          tone={tone}
          letter={letter}
          uri={uri}
          letterSize={Math.round(size * 0.42)}
          opacity={dim ? 0.6 : 1}
          style={{ marginLeft: i > 0 ? -overlap : 0 }}
        />
      ))}
    </View>
  );
}
