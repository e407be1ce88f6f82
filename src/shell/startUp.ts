import '@/backend/push/deliveryTask';
import * as SplashScreen from 'expo-splash-screen';
import { clearings, losses } from '@/account/leaving';
import { startObservability } from '@/backend/client/observability';
import { motion } from '@/design/tokens/motion';

/*
 * Acts on import: the system takes its splash screen away as soon as the app draws anything, unless it was asked to
 * wait by then, whatever fails from here on is to be reported, and whoever leaves takes all along that is theirs.
 */

async function keepSplashScreen() {
  await SplashScreen.preventAutoHideAsync();
  SplashScreen.setOptions({ fade: true, duration: motion.crossfade });
}

keepSplashScreen().catch(() => {}); // then it goes early, or without a fade
startObservability();
clearings.push(async () => (await import('@/couples/secret/wipeSecretData')).wipeSecretData);
losses.push(async () => (await import('@/couples/secret/secretLoss')).secretLoss);
