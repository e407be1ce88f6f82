import { type ReactNode, useId, useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import Svg, { ClipPath, Defs, Image, Pattern, Polygon, Rect } from 'react-native-svg';
import { useFileSource } from '@/platform/files/fileSource';
import { hexPoints, hexWithin } from './hexagon';

type Props = {
  width: number;
  height: number;
  ground: string;
  /** Two colours in place of the ground. */
  stripes?: readonly [string, string];
  uri?: string | null;
  /** Shows around the fill, equally wide or as much as a fill of this size leaves. */
  ring?: { colour: string } & ({ width: number } | { inner: { w: number; h: number } });
  /** Lies on the ground, as an initial, and shows until the photo is drawn over it. */
  children?: ReactNode;
};

/** The photos that have been drawn since the app was started: these come up at once. */
const drawn = new Set<string>();

/** The drawn part of an avatar: a ring, a colour or stripes, what lies on it, then the photo cut to the hexagon. */
export function HexFill({ width, height, ground, stripes, uri, ring, children }: Props) {
  const id = useId(); // a page has one space of names for all its drawings
  const source = useFileSource(uri ? { uri } : null);
  const [broken, setBroken] = useState<string | null>(null); // a browser would draw its own sign for it
  const photo = source && source.uri !== broken ? source.uri : null;
  const isSwift = useMemo(() => photo !== null && drawn.has(photo), [photo]); // a photo that moved would be drawn anew
  const points = ring && 'inner' in ring ? hexWithin(width, height, ring.inner) : hexPoints(width, height, ring?.width);
  const drawing = { width, height, 'aria-hidden': true, style: [styles.drawing] };
  const clip = photo && (
    <ClipPath id={`${id}clip`}>
      <Polygon points={points} />
    </ClipPath>
  );
  const picture = photo && (
    <Image
      href={{ uri: photo }}
      onLoad={() => drawn.add(photo)}
      onError={() => setBroken(photo)}
      width={width}
      height={height}
      preserveAspectRatio="xMidYMid slice"
      clipPath={`url(#${id}clip)`}
    />
  );
  return (
    <>
      <Svg {...drawing} pointerEvents="none">
        {(stripes || isSwift) && (
          <Defs>
            {isSwift && clip}
            {stripes && (
              <Pattern
                id={`${id}stripes`}
                width={10}
                height={10}
                patternUnits="userSpaceOnUse"
                patternTransform="rotate(45)"
              >
                <Rect width={5} height={10} fill={stripes[0]} />
                <Rect x={5} width={5} height={10} fill={stripes[1]} />
              </Pattern>
            )}
          </Defs>
        )}
        {ring && <Polygon points={hexPoints(width, height)} fill={ring.colour} />}
        <Polygon points={points} fill={stripes ? `url(#${id}stripes)` : ground} />
        {isSwift && picture}
      </Svg>
      {!isSwift && children}
      {!isSwift && photo && (
        <Svg {...drawing} pointerEvents="none">
          <Defs>{clip}</Defs>
          {picture}
        </Svg>
      )}
    </>
  );
}

const styles = StyleSheet.create({ drawing: { position: 'absolute', top: 0, left: 0 } });
