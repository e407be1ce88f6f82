const { withAppBuildGradle } = require('expo/config-plugins');

/** The key and its password are asked for when the app is built, so that they stand in no file of the project. */
const release = `    signingConfigs {
        release {
            storeFile file(System.getenv('VELMORA_KEYSTORE') ?: 'VELMORA_KEYSTORE is not set')
            storePassword System.getenv('VELMORA_KEYSTORE_PASSWORD')
            keyAlias 'velmora'
            keyPassword System.getenv('VELMORA_KEYSTORE_PASSWORD')
        }`;

/** Signs releases with the maker's own key, in place of the one that every new project has. */
module.exports = (config) =>
  withAppBuildGradle(config, (gradle) => {
    const { contents } = gradle.modResults;
    const signed = contents
      .replace(/^ {4}signingConfigs \{/m, release)
      .replace(/(^ {8}release \{(?:(?!^ {8}\})[^])*?signingConfig signingConfigs\.)debug/m, '$1release');
    if (!signed.includes('signingConfig signingConfigs.release'))
      throw new Error('Releases could not be given their key.');
    gradle.modResults.contents = signed;
    return gradle;
  });
