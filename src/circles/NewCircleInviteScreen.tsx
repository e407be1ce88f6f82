import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).NewCircleCodePage }));

export const NewCircleInviteScreen = () => <Page />;
