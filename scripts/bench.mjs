// Measures how quickly the app starts, side by side with an empty Expo app.
import { spawnSync } from 'node:child_process';
import { buildWeb, root } from './build.mjs';

await buildWeb();
process.exit(spawnSync('tsx', ['bench/run.mts'], { cwd: root, stdio: 'inherit' }).status ?? 1);
