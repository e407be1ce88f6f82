import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).InvitationsPage }));

export const InvitationsScreen = () => <Page />;
