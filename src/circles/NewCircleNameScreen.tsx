import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).NewCirclePage }));

export const NewCircleNameScreen = () => <Page />;
