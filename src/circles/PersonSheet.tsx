/*
 * Renders `PersonPage`, passing it no props; `lazyPage` makes the wrapper once.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.PersonPage);

export const PersonSheet = () => <Page />;
