const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins');

/** Lets the service of `microphoneService.ts` hold the microphone, and nothing else. It ends when the app is swiped away. */
module.exports = (config) => {
  const permitted = AndroidConfig.Permissions.withPermissions(config, [
    'android.permission.FOREGROUND_SERVICE',
    'android.permission.FOREGROUND_SERVICE_MICROPHONE',
  ]);
  return withAndroidManifest(permitted, (manifest) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(manifest.modResults);
    application.service = [
      ...(application.service ?? []),
      {
        $: {
          'android:name': 'app.notifee.core.ForegroundService',
          'android:exported': 'false',
          'android:foregroundServiceType': 'microphone',
          'android:stopWithTask': 'true',
        },
      },
    ];
    return manifest;
  });
};
