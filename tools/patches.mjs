// Mends faults of packages that no version which fits has mended. Runs by itself once packages are installed, and before
// each of the project's commands, for npm can be told to run nothing. As Node alone is there at first, it uses nothing else.
import { existsSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

/**
 * What stands in a package's file, and what has to stand there instead. Once a newer version no longer holds either text,
 * see whether it still has the fault, and take the patch away or fit it to the new text.
 */
export const patches = [
  {
    // A page in a web view could take the camera and the microphone without a question as soon as the app may.
    file: 'react-native-webview/android/src/main/java/com/reactnativecommunity/webview/RNCWebChromeClient.java',
    from: `
            if (requestedResource.equals(PermissionRequest.RESOURCE_AUDIO_CAPTURE)) {
                androidPermission = Manifest.permission.RECORD_AUDIO;
            } else if (requestedResource.equals(PermissionRequest.RESOURCE_VIDEO_CAPTURE)) {
                androidPermission = Manifest.permission.CAMERA;
            } else if(`,
    to: `
            // Microphone and camera are always refused.
            if(`,
  },
  {
    // Android 9 ends an app that plans a job without any condition, here at each place that comes in the background. The
    // package comes with a build of its own, which `buildFromSource` in package.json leaves aside.
    file: 'expo-task-manager/android/src/main/java/expo/modules/taskManager/TaskManagerUtils.java',
    from: 'jobBuilder.setImportantWhileForeground(true);',
    to: 'jobBuilder.setImportantWhileForeground(true).setOverrideDeadline(DEFAULT_OVERRIDE_DEADLINE);',
  },
  {
    // Newer scripts start only with their configuration, which not every service that hands them out gives on.
    file: 'expo-constants/build/Constants.js',
    from: 'return maybeManifest.extra?.expoClient ?? null;',
    to: 'return maybeManifest.extra?.expoClient ?? rawAppConfig;',
  },
  // A list threw when it measured or drew a row that had just gone, which ended the whole screen.
  {
    file: '@shopify/flash-list/dist/recyclerview/RecyclerView.js',
    from: 'var layout = recyclerViewManager.getLayout(index);',
    to: 'var layout = recyclerViewManager.tryGetLayout(index); if (!layout) return;',
  },
  {
    file: '@shopify/flash-list/dist/recyclerview/RecyclerView.js',
    from: 'getLayout: function (index) { return recyclerViewManager.getLayout(index); }',
    to: 'getLayout: function (index) { return recyclerViewManager.tryGetLayout(index); }',
  },
  {
    file: '@shopify/flash-list/dist/recyclerview/ViewHolderCollection.js',
    from: 'var item = data[index];',
    to: 'if (!getLayout(index)) return null; var item = data[index];',
  },
];

/** Mends the packages in a folder. Answers whether there was anything to do. */
export function mend(folder, wanted) {
  let isChanged = false;
  for (const { file, from, to } of wanted) {
    const path = join(folder, file);
    const text = existsSync(path) ? readFileSync(path, 'utf8') : '';
    if (text.includes(to)) continue;
    if (!text.includes(from)) throw new Error(`${file} has changed: look at its patch in tools/patches.mjs.`);
    // Projects may share the file itself, so a new one takes its place.
    const mended = `${path}.${process.pid}`;
    writeFileSync(
      mended,
      text.replace(from, () => to),
    );
    renameSync(mended, path);
    isChanged = true;
  }
  return isChanged;
}

/** Mends those of the project. Throws when one has changed. */
export function mendPackages() {
  const at = (path) => fileURLToPath(new URL(`../${path}`, import.meta.url));
  if (!mend(at('node_modules'), patches)) return;
  // Vite keeps packages as it first met them.
  for (const kept of ['node_modules/.vite', '.local/vite-look']) rmSync(at(kept), { recursive: true, force: true });
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  try {
    mendPackages();
  } catch (error) {
    console.error(error.message);
    process.exitCode = 1;
  }
}
