/** Animations need a transform. A page runs them on its only thread, so there it can leave out what phones need. */
module.exports = (api) => {
  const isPage = api.caller((caller) => caller?.platform === 'web');
  const worklets = ['react-native-worklets/plugin', { omitNativeOnlyData: true }];
  return {
    presets: [['babel-preset-expo', { web: { reanimated: false } }]], // or it brings the transform in whole
    // The packages' own animations work in a page as they are written.
    overrides: isPage ? [{ exclude: /node_modules/, plugins: [worklets] }] : [],
  };
};
