const { AndroidConfig, withAndroidManifest, withGradleProperties } = require('expo/config-plugins');

/** What Gradle needs for an app of this size. With the memory that it has otherwise, builds end shortly before they are done. */
const memory = { type: 'property', key: 'org.gradle.jvmargs', value: '-Xmx4096m -XX:MaxMetaspaceSize=1536m' };

/** Lets Android's tools build the app. */
module.exports = (config) => {
  const roomy = withGradleProperties(config, (gradle) => {
    gradle.modResults = [...gradle.modResults.filter(({ key }) => key !== memory.key), memory];
    return gradle;
  });
  return withAndroidManifest(roomy, (manifest) => {
    // A library that shrinks sounds allows backups. Two manifests that differ are refused, unless one says that it goes first.
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(manifest.modResults);
    application.$['tools:replace'] = 'android:allowBackup';
    return manifest;
  });
};
