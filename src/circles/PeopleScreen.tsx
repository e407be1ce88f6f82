/*
 * Renders `ConnectionsPage`, so look there for what this screen shows.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.ConnectionsPage);

export const PeopleScreen = () => <Page />;
