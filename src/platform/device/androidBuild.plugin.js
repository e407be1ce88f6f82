const { AndroidConfig, withAndroidManifest, withGradleProperties } = require('expo/config-plugins');

/** What Gradle needs for an app of this size. With its usual memory, builds end shortly before they are done. */
const memory = { type: 'property', key: 'org.gradle.jvmargs', value: '-Xmx4096m -XX:MaxMetaspaceSize=1536m' };

/** Lets Android's tools build the app. */
module.exports = (config) => {
  const roomy = withGradleProperties(config, (gradle) => {
    gradle.modResults = [...gradle.modResults.filter(({ key }) => key !== memory.key), memory];
    return gradle;
  });
  return withAndroidManifest(roomy, (manifest) => {
    // A library that shrinks sounds says in its manifest that it allows backups. Where two manifests differ, the build
    // fails unless one of them is marked to count.
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(manifest.modResults);
    application.$['tools:replace'] = 'android:allowBackup';
    return manifest;
  });
};
