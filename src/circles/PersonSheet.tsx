import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).PersonPage }));

export const PersonSheet = () => <Page />;
