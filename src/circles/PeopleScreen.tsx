import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).ConnectionsPage }));

export const PeopleScreen = () => <Page />;
