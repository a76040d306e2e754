import { readFileSync } from 'node:fs';

/** A sample picture. They are PNG files: phones can't show SVG. */
export const readPicture = (name: 'sun' | 'cloud' | 'moon' | 'garage') => readFileSync(new URL(`./pictures/${name}.png`, import.meta.url));

export const toDataAddress = (png: Buffer) => `data:image/png;base64,${png.toString('base64')}`;
