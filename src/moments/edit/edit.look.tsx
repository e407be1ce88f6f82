/*
 * Renders the caption, trimming and camera views with fixed input, each set inside a
 * `MomentStage`. Callbacks mostly do nothing, so what is drawn stays as given; the first trim bar
 * is the exception and keeps its range in state.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { MomentStage } from '@/design/theme/stages';
import { useTheme } from '@/design/theme/ThemeContext';
import { MOMENT_FONTS } from '../momentLook';
import { CaptionEditor } from './CaptionEditor';
import { CaptionShown } from './CaptionShown';
import { MomentCamera } from './MomentCamera';
import { TrimBar } from './TrimBar';

const nothing = () => {};
/**
 * Sizes the box and is also passed to the captions, so that their fractions refer to the box that
 * is drawn.
 */
const frame = { frameW: 360, frameH: 700 };

const Frame = ({ children }: { children: ReactNode }) => (
  <View style={{ width: frame.frameW, height: frame.frameH, backgroundColor: '#475' }}>{children}</View>
);

/** In each font, and against the edges. */
export const Captions = () => (
  <MomentStage>
    <Frame>
      {MOMENT_FONTS.map(({ key, label }, index) => (
        <CaptionShown
          key={key}
          {...frame}
          font={key}
          text={`In ${label}`}
          at={{ x: index / 5, y: 0.1 + index * 0.09 }}
        />
      ))}
      <CaptionShown {...frame} font={null} text={'As long as it gets. '.repeat(7)} at={{ x: 1, y: 1 }} />
    </Frame>
  </MomentStage>
);

/**
 * The three captions stand at 0.45, 0.57 and 0.69 of the height. Their texts serve as keys and so
 * must differ.
 */
export const CaptionsInTheMaking = () => (
  <MomentStage>
    <Frame>
      {['', 'One line', 'Two lines, because there is more to say'].map((text, index) => (
        <Caption key={text} text={text} y={0.45 + index * 0.12} />
      ))}
      <Caption text="Written now" y={0.9} editing />
    </Frame>
  </MomentStage>
);

CaptionsInTheMaking.shortNames = /^Caption\. Tap to write it\.$/;

const Caption = ({ text, y, editing = false }: { text: string; y: number; editing?: boolean }) => (
  <CaptionEditor
    {...frame}
    text={text}
    at={{ x: 0.5, y }}
    editing={editing}
    font="clean"
    maxLength={140}
    onChangeText={nothing}
    onEdit={nothing}
    onDoneEditing={nothing}
    onMoved={nothing}
  />
);

export const TrimBars = () => (
  <MomentStage>
    <Bars />
  </MomentStage>
);

/**
 * A component of its own, so that `useTheme` runs inside the stage and not above it.
 */
function Bars() {
  const { c } = useTheme();
  // Shared by the first and the last bar: a drag on the first also moves the disabled one, through
  // its `range` prop. The middle bar shows a short video kept whole.
  const [range, setRange] = useState({ startMs: 12_000, endMs: 42_000 });
  return (
    <View style={{ gap: 24, padding: 16, backgroundColor: c['bg.page'] }}>
      <TrimBar lengthMs={75_000} range={range} onChange={setRange} />
      <TrimBar lengthMs={3_000} range={{ startMs: 0, endMs: 3_000 }} onChange={nothing} />
      <TrimBar lengthMs={75_000} range={range} onChange={nothing} disabled />
    </View>
  );
}

export const NoCamera = () => {
  // The initialiser runs during the first render, before `MomentCamera` is rendered and can ask
  // for access. An effect here would run after the effects of that child.
  useState(() => {
    navigator.permissions.query = async () => ({ state: 'denied' }) as PermissionStatus;
  });
  return (
    <MomentStage>
      <MomentCamera kind="video" onDone={nothing} onClose={nothing} onRefused={nothing} />
    </MomentStage>
  );
};
