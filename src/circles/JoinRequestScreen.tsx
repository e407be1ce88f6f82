import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).JoinRequestPage }));

export const JoinRequestScreen = () => <Page />;
