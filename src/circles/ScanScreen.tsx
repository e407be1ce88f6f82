import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).ScanPage }));

export const ScanScreen = () => <Page />;
