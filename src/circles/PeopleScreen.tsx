import { lazyScreen } from '@/ui/parts/lazyPart';

const Page = lazyScreen(async () => ({ default: (await import('./pages')).ConnectionsPage }));

export const PeopleScreen = () => <Page />;
