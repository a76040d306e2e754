import { expect, it } from 'vitest';
import { normalizeManuals, normalizeVideos } from './resources';

it.each([
  [{ videoUrl: ' https://a ，https://b;\n' }, ['https://a', 'https://b']],
  [{ videos: [{ url: '' }, { url: 'https://c' }], videoUrl: 'https://a' }, ['https://c']],
  [{ videos: [{ name: 'no address' }], videoUrl: 'https://a' }, []],
  [{}, []],
])('finds the videos of %o', (resources, urls) => {
  expect(normalizeVideos(resources)).toEqual(urls);
});

it('takes the single manual only when none are listed', () => {
  expect(normalizeManuals({ manuals: [], manualUrl: 'https://m' })).toEqual(['https://m']);
  expect(normalizeManuals({ manuals: [{}], manualUrl: 'https://m' })).toEqual([]);
});
