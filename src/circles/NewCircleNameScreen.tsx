import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).NewCirclePage }));

export const NewCircleNameScreen = () => <Page />;
