import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).MembersPage }));

export const MembersScreen = () => <Page />;
