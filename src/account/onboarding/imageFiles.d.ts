/**
 * Types an imported .webp file as an image source for React Native.
 */
declare module '*.webp' {
  const file: import('react-native').ImageSourcePropType;
  export default file;
}
