import { headlessTasks } from './headlessTasks';
import 'expo-router/entry';
import { tasks } from '@/platform/tasks';

for (const [name, run] of Object.entries(headlessTasks)) tasks.defineHeadless(name, run);
