/*
 * Wraps the watch page as a screen, fetched by dynamic import.
 */
import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./screen/WatchPage')).WatchPage }));

export const WatchScreen = () => <Page />;
