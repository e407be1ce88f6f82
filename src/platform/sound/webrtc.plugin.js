const { AndroidConfig, withDangerousMod, withMainApplication } = require('expo/config-plugins');
const { mergeContents } = require('@expo/config-plugins/build/utils/generateCode');
const { mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');

/** A screen with an arrow up. The library looks for it by the name "ic_notification". */
const icon = `<vector xmlns:android="http://schemas.android.com/apk/res/android"
    android:width="24dp" android:height="24dp" android:viewportWidth="24" android:viewportHeight="24">
  <path android:fillColor="#FFFFFF" android:fillType="evenOdd"
      android:pathData="M3,4h18v13h-18z M5,6v9h14v-9z M11,14v-3h-2l3,-4l3,4h-2v3z M8,18h8v2h-8z" />
</vector>
`;

/**
 * Lets the phone's build share its screen. Android ends a capture that no visible service stands for, and the library
 * starts its own only when told to before the app runs. Without an icon for its notice the app would crash.
 */
module.exports = (config) => {
  const permitted = AndroidConfig.Permissions.withPermissions(config, [
    'android.permission.FOREGROUND_SERVICE',
    'android.permission.FOREGROUND_SERVICE_MEDIA_PROJECTION',
  ]);
  const started = withMainApplication(permitted, (application) => {
    application.modResults.contents = mergeContents({
      tag: 'screen-sharing',
      src: application.modResults.contents,
      anchor: /super\.onCreate\(\)/,
      offset: 1,
      newSrc: '    com.oney.WebRTCModule.WebRTCModuleOptions.getInstance().enableMediaProjectionService = true',
      comment: '//',
    }).contents;
    return application;
  });
  return withDangerousMod(started, [
    'android',
    (project) => {
      const folder = join(project.modRequest.platformProjectRoot, 'app/src/main/res/drawable');
      mkdirSync(folder, { recursive: true });
      writeFileSync(join(folder, 'ic_notification.xml'), icon);
      return project;
    },
  ]);
};
