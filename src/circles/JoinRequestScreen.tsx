/*
 * Renders `JoinRequestPage` without props, through a `Page` made at module load.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.JoinRequestPage);

export const JoinRequestScreen = () => <Page />;
