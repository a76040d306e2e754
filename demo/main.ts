import { networks } from './neighbourhood/wifi';
import { startDemo } from './server';

async function main() {
  const demo = await startDemo({ port: Number(process.env.PORT) || 4000, settings: process.env, staticDir: process.env.DEMO_STATIC_DIR });
  console.log(`ready at ${demo.address}`);
  for (const { kind, account, password } of demo.accounts) console.log(`${kind} ${account} ${password}`);
  const [home] = networks;
  console.log(`Wi-Fi for new devices: ${home!.name}, password ${home!.password}`);
}

void main();
