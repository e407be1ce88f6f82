import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).PersonPage }));

export const PersonSheet = () => <Page />;
