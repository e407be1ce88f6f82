import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).JoinPage }));

export const JoinScreen = () => <Page />;
