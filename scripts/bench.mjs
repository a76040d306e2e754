// Measures how quickly the app starts, side by side with an empty Expo app.
import { buildWeb, start } from './build.mjs';

await buildWeb();
start('tsx', ['bench/run.mts'], { stdio: 'inherit' }).on('exit', (code) => process.exit(code ?? 1));
