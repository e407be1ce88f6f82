/*
 * Renders `CirclesPage`, which `lazyPage` picks once, as the module loads.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.CirclesPage);

export const CirclesScreen = () => <Page />;
