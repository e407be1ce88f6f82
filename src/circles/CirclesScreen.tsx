import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).CirclesPage }));

export const CirclesScreen = () => <Page />;
