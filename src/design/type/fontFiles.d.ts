/**
 * Types a font import as what a bundler may give: string or number.
 */
declare module '*.ttf' {
  const file: string | number;
  export default file;
}
