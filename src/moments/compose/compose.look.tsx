/*
 * Draws fixed samples of the moment composer. Words go through `Canvas`, which gives
 * `MomentCanvas` a full set of defaults that each sample overrides in part. Photos and videos go
 * through `MediaStage`, where a real composer is brought to the wanted point by calling its own
 * methods. The handlers handed to the canvas do nothing, so its props stay as the sample gave
 * them.
 */
import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { OnPhone } from '@/testing/OnPhone';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { MomentStage } from '@/design/theme/stages';
import { MOMENT_GROUNDS } from '@/design/tokens/momentGrounds';
import { MOMENT_FONTS } from '../momentLook';
import { film, MediaStage, photo } from './composer.fake';
import { KindPill } from './KindPill';
import { MomentCanvas } from './MomentCanvas';

const nothing = () => {};
/**
 * The name serves as the id too, so a sample can pick people by name, as `Words` does. One name is
 * long to strain the layout.
 */
const people = ['Noor', 'Sam', 'Bartholomew-Alexander', 'Mia', 'Jon', 'Eli', 'Ava'].map((name) => ({
  userId: name,
  name,
  tone: 'sage' as const,
}));

type CanvasProps = Partial<ComponentProps<typeof MomentCanvas>>;

/**
 * `props` is spread last, so whatever a sample passes wins over the defaults above it.
 */
const Canvas = (props: CanvasProps) => (
  <MomentStage>
    <Dev2Scope>
      <MomentCanvas
        author={{ userId: null, name: 'Ada' }}
        body=""
        onBody={nothing}
        maxLength={140}
        kinds={<KindPill value="text" onChange={nothing} />}
        preset="everyone"
        onPreset={nothing}
        people={people}
        included={new Set(people.map(({ userId }) => userId))}
        onPerson={nothing}
        loading={false}
        failed={null}
        busy={false}
        onShare={nothing}
        font="clean"
        onFont={nothing}
        ground="plum"
        onGround={nothing}
        onClose={nothing}
        {...props}
      />
    </Dev2Scope>
  </MomentStage>
);

export const Words = () => (
  <Canvas body="The lake was warm tonight." included={new Set(['Noor', 'Mia'])} preset="only" />
);
Words.shortNames = /^(Font: |Take or choose)/; // the sample of the font, and how long a video may be
/**
 * The sentence has 30 characters with its space, so five of them make 150, and the slice leaves
 * exactly the 140 of `maxLength`.
 */
export const LongWords = () => <Canvas body={'Next time you all come along! '.repeat(5).slice(0, 140)} font="hand" />;
export const Typing = () => (
  <OnPhone typing>
    <KeyboardLift clearance={48}>
      <Canvas body="The lake was warm tonight, and nobody else had come." font="hand" />
    </KeyboardLift>
  </OnPhone>
);
export const PeopleLoad = () => <Canvas people={[]} loading />;
export const PeopleFailed = () => (
  <Canvas
    people={[]}
    failed="We couldn't load your people. Try again."
    author={{ userId: null, name: 'B'.repeat(60) }}
  />
);

/**
 * A tile is 390 × 0.49 ≈ 191 wide and 420 × 0.49 ≈ 206 high. The canvas inside keeps its full
 * layout size and is only drawn smaller, so what lies below the first 420 of its 760 is clipped.
 */
const SCALE = 0.49;

/** Every ground and every font, smaller than they are. */
export const GroundsAndFonts = () => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 4 }}>
    {MOMENT_GROUNDS.map(({ key, label }, index) => {
      // Fonts repeat when there are more grounds than fonts: with three fonts, the fourth ground
      // gets the first font again.
      const font = MOMENT_FONTS[index % MOMENT_FONTS.length] ?? MOMENT_FONTS[0];
      return (
        <View key={key} aria-hidden style={{ width: 390 * SCALE, height: 420 * SCALE, overflow: 'hidden' }}>
          <View style={{ width: 390, height: 760, transformOrigin: 'top left', transform: [{ scale: SCALE }] }}>
            <Canvas ground={key} font={font.key} body={`${label} in ${font.label}, and a second line`} />
          </View>
        </View>
      );
    })}
  </View>
);

export const NoVideo = () => <MediaStage kind="video" set={nothing} />;
export const Photo = () => <MediaStage kind="photo" set={({ fromCamera }) => fromCamera({ kind: 'photo', photo })} />;
export const PhotoWithCaption = () => (
  <MediaStage
    kind="photo"
    set={(composer) => {
      composer.fromCamera({ kind: 'photo', photo });
      composer.write('Look who came along, and in this weather, too');
      composer.changeFont();
    }}
  />
);
export const CropOfAPhoto = () => (
  <MediaStage
    kind="photo"
    set={(composer) => {
      // The photo comes first, because `fromCamera` sets `open` to null and would close the crop
      // again.
      composer.fromCamera({ kind: 'photo', photo });
      composer.open('crop');
    }}
  />
);
/**
 * 75 seconds is over the 30 that may be shared, so a part has to be chosen.
 */
export const LongVideo = () => (
  <MediaStage kind="video" set={({ fromCamera }) => fromCamera({ ...film, durationMs: 75_000 })} />
);
export const LongVideoThatCannotBeCut = () => (
  <MediaStage kind="video" canCut={false} set={({ fromCamera }) => fromCamera({ ...film, durationMs: 75_000 })} />
);
export const SharedWithNobody = () => (
  <Canvas people={[]} failed="There is nobody to share with yet. Start a circle or a chat first." />
);
