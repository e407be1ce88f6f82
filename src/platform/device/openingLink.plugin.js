const { withMainActivity } = require('expo/config-plugins');
const { mergeContents } = require('@expo/config-plugins/build/utils/generateCode');

/** Android starts a closed app anew with the intent of its first start, whose link was followed long ago. */
const forgetOld = `    val isFromRecents = intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY != 0
    if (savedInstanceState != null || isFromRecents) intent = android.content.Intent(android.content.Intent.ACTION_MAIN)`;

/** A link that itself starts the app anew arrives after the old one, and before any script could hear of it. */
const keepNew = `  override fun onNewIntent(intent: android.content.Intent) {
    setIntent(intent)
    super.onNewIntent(intent)
  }
`;

/** Lets a link open its screen once, and not again whenever Android starts the app anew. */
module.exports = (config) =>
  withMainActivity(config, (activity) => {
    const add = (tag, anchor, offset, newSrc) => {
      const src = activity.modResults.contents;
      activity.modResults.contents = mergeContents({ tag, src, anchor, offset, newSrc, comment: '//' }).contents;
    };
    add('old-link', /super\.onCreate\(/, 0, forgetOld);
    add('new-link', /class MainActivity/, 1, keepNew);
    return activity;
  });
