import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).NewCircleCodePage }));

export const NewCircleInviteScreen = () => <Page />;
