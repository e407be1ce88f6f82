/*
 * Pictures of the splash frame and of the error screen, whose retry does nothing.
 */
import { ErrorScreen } from './ErrorScreen';
import { SplashFrame } from '@/account/onboarding/SplashFrame';

export const Splash = () => <SplashFrame />;
export const Failed = () => <ErrorScreen error={new Error('shown on purpose')} retry={() => {}} />;
