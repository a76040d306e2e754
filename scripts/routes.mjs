// Tells the compiler which addresses the app has, so that one that leads nowhere is an error. `npm run check` does it before all else.
// Expo's own `typedRoutes` writes the same, but only while its development server runs.
import { readFileSync, readdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

export const routesDir = fileURLToPath(new URL('../src/app', import.meta.url));
const typesFile = fileURLToPath(new URL('../src/routes.d.ts', import.meta.url));

/** "(tabs)/home.tsx" is shown at "/home" and may also be called "/(tabs)/home". */
function toAddresses(file) {
  const full = `/${file.replaceAll(path.sep, '/').replace(/(^|\/)index\.tsx$|\.tsx$/, '')}`;
  return [full, full.replace(/\/\(\w+\)/g, '') || '/'];
}

/** One address a line, so that two changes seldom meet. */
function describeRoutes() {
  const screens = readdirSync(routesDir, { recursive: true }).filter((file) => /(^|[/\\])[^_+/\\][^/\\]*\.tsx$/.test(file));
  const addresses = [...new Set(screens.flatMap(toAddresses))].sort();
  return `// Written by scripts/routes.mjs from the files of src/app.
import type { ExternalPathString, RelativePathString, UnknownInputParams, UnknownOutputParams } from 'expo-router';

type Pattern =
${addresses.map((address) => `  | '${address}'`).join('\n')};

/** Addresses as they stand, and those with a part of one's own, such as "/page/alarms/[id]". */
type Fixed = Exclude<Pattern, \`\${string}[\${string}\`>;
type Open = Exclude<Pattern, Fixed>;
type Filled<P> = P extends \`\${infer Start}[\${string}]\${infer Rest}\` ? \`\${Start}\${string}\${Filled<Rest>}\` : P;
type PartName<P> = P extends \`\${string}[\${infer Name}]\${infer Rest}\` ? Name | PartName<Rest> : never;
type Elsewhere = RelativePathString | ExternalPathString;
type Target<Part, Params> =
  | { pathname: Fixed | Elsewhere; params?: Params }
  | { [P in Open]: { pathname: P; params: Params & Record<PartName<P>, Part> } }[Open];
type Input = Target<string | number, UnknownInputParams>;

declare module 'expo-router' {
  export namespace ExpoRouter {
    export interface __routes {
      hrefInputParams: Input;
      hrefOutputParams: Target<string, UnknownOutputParams>;
      href: Fixed | \`\${Fixed}\${'?' | '#'}\${string}\` | Filled<Open> | Elsewhere | Input;
    }
  }
}
`;
}

export function writeRoutes() {
  const described = describeRoutes();
  if (described !== readFileSync(typesFile, 'utf8')) writeFileSync(typesFile, described);
}

/** Whether the compiler knows the present files. */
export const areRoutesKnown = () => describeRoutes() === readFileSync(typesFile, 'utf8');

if (import.meta.filename === process.argv[1]) writeRoutes();
