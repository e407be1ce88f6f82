const { AndroidConfig, withMainApplication } = require('expo/config-plugins');
const { mergeContents } = require('@expo/config-plugins/build/utils/generateCode');

/**
 * Lets the phone's build share its screen. Android ends a capture that no visible service stands for, and the library
 * starts its own only when told to before the app runs.
 */
module.exports = (config) =>
  withMainApplication(
    AndroidConfig.Permissions.withPermissions(config, [
      'android.permission.FOREGROUND_SERVICE',
      'android.permission.FOREGROUND_SERVICE_MEDIA_PROJECTION',
    ]),
    (application) => {
      application.modResults.contents = mergeContents({
        tag: 'screen-sharing',
        src: application.modResults.contents,
        anchor: /super\.onCreate\(\)/,
        offset: 1,
        newSrc: '    com.oney.WebRTCModule.WebRTCModuleOptions.getInstance().enableMediaProjectionService = true',
        comment: '//',
      }).contents;
      return application;
    },
  );
