/*
 * Renders `NewCircleCodePage`, the page that shows under this screen's differing name.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.NewCircleCodePage);

export const NewCircleInviteScreen = () => <Page />;
