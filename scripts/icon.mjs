// Adds Material Design Icons to the app's own set: `npm run icon -- home shield-check`.
import { readFileSync, writeFileSync } from 'node:fs';
import * as mdi from '@mdi/js';

const file = new URL('../src/components/ui/iconPaths.json', import.meta.url);
const paths = JSON.parse(readFileSync(file, 'utf8'));
for (const name of process.argv.slice(2)) {
  const exportName = 'mdi' + name.replace(/(^|-)(\w)/g, (_, _dash, letter) => letter.toUpperCase());
  if (!mdi[exportName]) {
    console.error(`no icon named ${name}`);
    process.exitCode = 1;
    continue;
  }
  paths[name] = mdi[exportName];
}
const sorted = Object.fromEntries(Object.entries(paths).sort(([a], [b]) => (a < b ? -1 : 1)));
writeFileSync(file, JSON.stringify(sorted, null, 2) + '\n');
