import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).JoinRequestPage }));

export const JoinRequestScreen = () => <Page />;
