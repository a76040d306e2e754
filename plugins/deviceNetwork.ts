import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { withDangerousMod, type ConfigPlugin } from 'expo/config-plugins';
import deviceAddresses from '../src/services/api/deviceAddresses.json';

const files = {
  'AndroidManifest.xml': `<manifest xmlns:android="http://schemas.android.com/apk/res/android">
  <application android:networkSecurityConfig="@xml/device_network" />
</manifest>
`,
  'res/xml/device_network.xml': `<?xml version="1.0" encoding="utf-8"?>
<network-security-config>
  <base-config cleartextTrafficPermitted="false" />
  <domain-config cleartextTrafficPermitted="true">
${Object.values(deviceAddresses)
  .map((address) => `    <domain includeSubdomains="false">${address}</domain>`)
  .join('\n')}
  </domain-config>
</network-security-config>
`,
};

/**
 * Lets the released app speak plain HTTP with new devices and with nothing else.
 * Debug builds are left alone: they may speak it with everyone, as they load the code from the development server.
 */
const withDeviceNetwork: ConfigPlugin = (config) =>
  withDangerousMod(config, [
    'android',
    (modConfig) => {
      const release = join(modConfig.modRequest.platformProjectRoot, 'app/src/release');
      mkdirSync(join(release, 'res/xml'), { recursive: true });
      for (const [name, content] of Object.entries(files)) writeFileSync(join(release, name), content);
      return modConfig;
    },
  ]);

export default withDeviceNetwork;
