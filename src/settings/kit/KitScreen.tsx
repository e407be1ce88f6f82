import { Games3DKit } from '@/games/kit/pieces/Games3DKit';
import { Page } from '@/ui/dev2/settings/Page';

/** Where the app's pieces can be tried. */
export function KitScreen() {
  return (
    <Page title="Developer kit">
      <Games3DKit />
    </Page>
  );
}
