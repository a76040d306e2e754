// Mends what libraries do wrong in the Android package. npm runs it after each install.
import { readFileSync, renameSync, writeFileSync } from 'node:fs';

const mends = [
  {
    // Without quotes it asks for settings without a name, and Gradle stops there.
    file: 'react-native-wifi-reborn/android/build.gradle',
    fault: /\bsafeExtGet\((\w+SdkVersion),/g,
    cure: `safeExtGet('$1',`,
    cured: /['"]compileSdkVersion['"]/,
  },
  {
    // It gives camera and microphone to every page once the app may use them. Here only the origin that a view is named for gets them.
    file: 'react-native-webview/android/src/main/java/com/reactnativecommunity/webview/RNCWebChromeClient.java',
    fault: /public void onPermissionRequest\(final PermissionRequest request\) \{\n(?! *View named)/,
    cure: `$&        View named = (View) mWebView.getParent();
        String origin = request.getOrigin().getScheme() + "://" + request.getOrigin().getAuthority();
        if (named == null || !origin.equals(named.getTag(com.facebook.react.R.id.view_tag_native_id))) {
            request.deny();
            return;
        }
`,
    cured: /View named/,
  },
];

for (const { file, fault, cure, cured } of mends) {
  const path = new URL(`../node_modules/${file}`, import.meta.url);
  const text = readFileSync(path, 'utf8');
  const mended = text.replace(fault, cure);
  if (!cured.test(mended)) throw new Error(`node_modules/${file} has changed: see in scripts/mendLibraries.mjs what it must do, and mend it anew.`);
  if (mended === text) continue;
  // Another checkout may share the file itself.
  const next = new URL(`${path}.mended`);
  writeFileSync(next, mended);
  renameSync(next, path);
}
