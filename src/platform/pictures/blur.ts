// The library's own browser form blurs with the page's backdrop filter, and there the target is a plain view.
export { BlurTargetView, BlurView } from 'expo-blur';
