import { lazyScreen } from '@/ui/parts/lazyPart';

const GroupGames = lazyScreen(async () => ({ default: (await import('./hub/GroupGames')).GroupGames }));

/** The games of a circle. */
export const GroupGamesScreen = () => <GroupGames />;
