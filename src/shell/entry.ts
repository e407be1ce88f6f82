import '@/backend/push/deliveryTask';
import '@/presence/beacon/beaconTask';
import { headlessTasks } from './headlessTasks';
import 'expo-router/entry';
import { startObservability } from '@/backend/client/observability';
import { tasks } from '@/platform/background/tasks';

// A phone also starts the scripts without a screen. Then no layout loads, so the work for that is defined here.
startObservability();
for (const [name, run] of Object.entries(headlessTasks)) tasks.defineHeadless(name, run);
