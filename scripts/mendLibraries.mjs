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
