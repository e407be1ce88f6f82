import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).InvitePage }));

export const InviteScreen = () => <Page />;
