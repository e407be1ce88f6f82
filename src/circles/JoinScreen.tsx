/*
 * Renders `JoinPage` without props, through the one `Page` that `lazyPage` returns.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.JoinPage);

export const JoinScreen = () => <Page />;
