export { BatteryScreen as default } from '@/presence/BatteryScreen';
