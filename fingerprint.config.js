/**
 * A phone takes newer scripts only when they were made for native parts like its own. These change without changing any,
 * or with each build.
 */
module.exports = {
  sourceSkips: ['ExpoConfigVersions', 'ExpoConfigExtraSection', 'PackageJsonScriptsAll', 'GitIgnore'],
};
