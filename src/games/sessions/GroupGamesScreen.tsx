import { lazy } from 'react';

const GroupGames = lazy(async () => ({ default: (await import('./hub/GroupGames')).GroupGames }));

/** The games of a circle. */
export const GroupGamesScreen = () => <GroupGames />;
