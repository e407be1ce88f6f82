/*
 * Renders `MembersPage`, chosen by the selector that `lazyPage` is given.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.MembersPage);

export const MembersScreen = () => <Page />;
