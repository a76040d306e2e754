// Makes the pictures that show before the start animation moves, from the animation's own first frame: `npx tsx scripts/poster.mjs`.
import { fileURLToPath } from 'node:url';
import { startApp } from '../journeys/app.ts';
import { buildWeb } from './build.mjs';

await buildWeb();
const app = await startApp();
try {
  // As wide as a phone: the animation is sized by the shorter side, so the square fits the middle of every screen.
  const phone = await app.newPhone({ width: 390, height: 390 });
  // Time stands still for the animation.
  await phone.addInitScript(() => {
    const request = window.requestAnimationFrame.bind(window);
    window.requestAnimationFrame = (callback) => request((time) => callback(document.querySelector('canvas') ? 0 : time));
  });
  const page = await phone.newPage();
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await page.goto(app.demo.address);
  const canvas = page.locator('canvas');
  await canvas.waitFor();
  await page.waitForTimeout(500);
  await canvas.screenshot({ path: fileURLToPath(new URL('../assets/splash.png', import.meta.url)) });
  // Android's own start picture is 288 points wide: the middle keeps its size when the app takes over.
  const clip = { x: (390 - 288) / 2, y: (390 - 288) / 2, width: 288, height: 288 };
  await page.screenshot({ clip, path: fileURLToPath(new URL('../assets/splash-system.png', import.meta.url)) });
} finally {
  await app.close();
}
