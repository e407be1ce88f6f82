import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).InvitePage }));

export const InviteScreen = () => <Page />;
