/*
 * Renders `NewCirclePage`, wrapped once by `lazyPage` and given no props.
 */
import { lazyPage } from './lazyPage';

const Page = lazyPage((all) => all.NewCirclePage);

export const NewCircleNameScreen = () => <Page />;
