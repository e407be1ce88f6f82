/**
 * Lets TypeScript take an imported `.png` as a React Native image source.
 */
declare module '*.png' {
  const file: import('react-native').ImageSourcePropType;
  export default file;
}
