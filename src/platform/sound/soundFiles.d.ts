/**
 * Types the default export of an imported `.wav` file as a string or a number.
 */
declare module '*.wav' {
  const file: string | number;
  export default file;
}
