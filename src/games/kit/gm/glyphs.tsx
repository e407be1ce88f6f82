/*
 * Makes the small icons of the game controls from shared shapes; the microphone and the
 * loudspeaker are pairs that a flag chooses between.
 */
import { lineIcon } from '@/ui/icon';
import * as shapes from '@/ui/shapes';

export const CloseGlyph = lineIcon(shapes.cross, { size: 17, strokeWidth: 1.7 });
export const HangUpGlyph = lineIcon(shapes.handsetDown, { size: 17, strokeWidth: 1.8 });

/**
 * Made once at module level: created during a render, they would be new components each time and
 * mount afresh.
 */
const Mic = lineIcon(shapes.microphone, { size: 17, strokeWidth: 1.8 });
const MicOff = lineIcon(shapes.microphoneOff, { size: 17, strokeWidth: 1.8 });
const Sound = lineIcon(shapes.loudspeaker, { size: 17, strokeWidth: 1.8 });
const SoundOff = lineIcon(shapes.loudspeakerOff, { size: 17, strokeWidth: 1.8 });

type Switched = { off: boolean; color: string; size?: number; strokeWidth?: number };

/**
 * `off` only chooses the drawing and is taken out, so the icon gets just colour, size and stroke.
 */
export const MicGlyph = ({ off, ...drawing }: Switched) => (off ? <MicOff {...drawing} /> : <Mic {...drawing} />);
export const SoundGlyph = ({ off, ...drawing }: Switched) => (off ? <SoundOff {...drawing} /> : <Sound {...drawing} />);
