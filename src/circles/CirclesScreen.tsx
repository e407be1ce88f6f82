import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).CirclesPage }));

export const CirclesScreen = () => <Page />;
