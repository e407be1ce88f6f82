import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).InvitationsPage }));

export const InvitationsScreen = () => <Page />;
