/*
 * Renders `InvitePage`; the selector given to `lazyPage` names the page.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.InvitePage);

export const InviteScreen = () => <Page />;
