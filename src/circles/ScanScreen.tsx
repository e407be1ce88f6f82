import { lazy } from 'react';

const Page = lazy(async () => ({ default: (await import('./pages')).ScanPage }));

export const ScanScreen = () => <Page />;
