import type { Arrival } from '@/design/motion/arrival';
import { motion } from '@/design/tokens/motion';

/** How a pill that floats over a screen comes in. */
export const toastArrival: Arrival = {
  fromOpacity: 0,
  fromScale: 1,
  rise: motion.toastRise,
  duration: motion.toast,
  delay: 0,
  curve: motion.easeOut,
};
