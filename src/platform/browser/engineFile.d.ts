/**
 * Lets TypeScript accept an import of this wasm file as a string.
 */
declare module 'canvaskit-wasm/bin/full/canvaskit.wasm' {
  const address: string;
  export default address;
}
