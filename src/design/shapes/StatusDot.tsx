import { View } from 'react-native';

type Props = {
  colour: string;
  /** The colour of what lies behind the avatar, so that the dot seems cut out of it. */
  cut: string;
  size?: number;
};

/** A person's status at the lower right of their avatar. */
export function StatusDot({ colour, cut, size = 11 }: Props) {
  return (
    <View
      style={{
        pointerEvents: 'none',
        position: 'absolute',
        right: -1,
        bottom: 4,
        width: size,
        height: size,
        borderRadius: size / 2,
        borderWidth: 2,
        borderColor: cut,
        backgroundColor: colour,
      }}
    />
  );
}
