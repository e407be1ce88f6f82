import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture';
import type { PreventScreenshots } from './screenshots.types';

let holds = 0;

export const preventScreenshots: PreventScreenshots = () => {
  const key = `hold-${++holds}`; // the phone allows them again when it holds no key
  void preventScreenCaptureAsync(key);
  return () => void allowScreenCaptureAsync(key);
};
