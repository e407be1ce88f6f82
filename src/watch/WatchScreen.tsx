import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./screen/WatchPage')).WatchPage }));

export const WatchScreen = () => <Page />;
