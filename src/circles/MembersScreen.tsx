import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).MembersPage }));

export const MembersScreen = () => <Page />;
