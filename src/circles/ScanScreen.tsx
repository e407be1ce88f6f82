/*
 * Renders `ScanPage` through a wrapper that is made once per module load.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.ScanPage);

export const ScanScreen = () => <Page />;
