/*
 * Draws a gear button that opens a menu, in which a built-in entry for the home layout stands
 * before those the caller passes in.
 */
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Icon } from '@/ui/icon';
import { IconButton } from '@/ui/dev2/IconButton';
import { IconGear, IconHome } from '@/ui/dev2/icons';
import { MoreMenu } from '@/ui/dev2/MoreMenu';
import { opens } from './opens';

export type HomeMenuEntry = { key: string; title: string; icon: Icon; onPress: () => void };

const LAYOUT: HomeMenuEntry = {
  key: 'layout',
  title: 'Home layout',
  icon: IconHome,
  onPress: opens('/home-layout'),
};

/** What can be done from the home tab, behind a button. */
export function HomeMenu({ entries }: { entries: readonly HomeMenuEntry[] }) {
  const { text } = useDev2();
  // Entries carry their icon as a component, not as a drawn element, because its colour comes from
  // the theme and is known only while rendering.
  return (
    <MoreMenu
      kicker="Home"
      title="Settings"
      items={[LAYOUT, ...entries].map(({ icon: Glyph, ...entry }) => ({
        ...entry,
        icon: <Glyph size={18} strokeWidth={1.6} color={text} />,
      }))}
      button={(open) => (
        <IconButton size={40} label="Settings" onPress={open}>
          <IconGear color={text} />
        </IconButton>
      )}
    />
  );
}
