import type { PeerCamera } from './seats';

/** Somebody has turned their camera on or off, or shares their screen. `on` is for the camera alone. */
export type CameraNotice = { device: string; name: string; on: boolean; text: string };

/** What has changed for those who were connected before and still are. */
export function cameraNotices(before: readonly PeerCamera[], after: readonly PeerCamera[]): CameraNotice[] {
  return after.flatMap(({ device, name: said, cameraOn: on, sharing = false, connected }) => {
    const earlier = before.find((peer) => peer.device === device);
    if (!connected || !earlier?.connected) return [];
    const name = said.trim() || 'Someone';
    if (sharing !== (earlier.sharing ?? false)) {
      return { device, name, on: false, text: `${name} ${sharing ? 'is sharing' : 'stopped sharing'} their screen` };
    }
    if (earlier.cameraOn === on) return [];
    return { device, name, on, text: `${name} turned their camera ${on ? 'on' : 'off'}` };
  });
}

/** How long a notice stays. One with an offer gives time to take it. */
export const noticeMs = ({ on }: CameraNotice): number => (on ? 8_000 : 4_000);

/** Whether the notice comes with an offer to turn one's own camera on too. */
export const offersCamera = (notice: CameraNotice | null | undefined, cameraOn: boolean): boolean =>
  !!notice?.on && !cameraOn;
