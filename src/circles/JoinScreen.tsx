import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).JoinPage }));

export const JoinScreen = () => <Page />;
