/*
 * Renders `InvitationsPage`, picked through `lazyPage` outside the component, so just once.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.InvitationsPage);

export const InvitationsScreen = () => <Page />;
