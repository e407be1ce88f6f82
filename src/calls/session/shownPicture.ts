import type { CallState } from './callState';
import type { SessionCore } from './sessionCore';

/** What the others are told of the picture that this phone shows them: that of its camera or of its screen. */
export const shownPicture = ({ cameraOn, sharing }: CallState) => ({
  camera: cameraOn || Boolean(sharing),
  ...(sharing && { screen: true as const }),
});

export function sayPicture(core: SessionCore): void {
  const { camera: on, ...screen } = shownPicture(core.state());
  core.send({ kind: 'camera', on, ...screen });
}
