import type { ImageSourcePropType } from 'react-native';

export type LoopingPictureProps = {
  /** The animation and its first picture, as an import answers them. */
  loop: ImageSourcePropType;
  still: ImageSourcePropType;
  /** Plays while it is a number, and begins again with every other one. Otherwise the still picture shows. */
  play: number | null;
  size: number;
  /** Without it the picture is decoration. */
  label?: string;
};
