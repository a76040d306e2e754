/*
 * Checks which addresses are taken from the app resources and how an address is made secure before
 * it is opened.
 */
import { expect, it } from 'vitest';
import { toSecureAddress } from '@/services/secureAddress';
import { normalizeManuals, normalizeVideos } from './resources';

// A filled list wins over the single text even when none of its entries has an address.
it.each([
  [{ videoUrl: ' https://a ，https://b;\n' }, ['https://a', 'https://b']],
  [{ videos: [{ url: '' }, { url: 'https://c' }], videoUrl: 'https://a' }, ['https://c']],
  [{ videos: [{ name: 'no address' }], videoUrl: 'https://a' }, []],
  [{}, []],
])('finds the videos of %o', (resources, urls) => {
  expect(normalizeVideos(resources)).toEqual(urls);
});

// An empty list counts as no list, but a list holding one empty entry doesn't.
it('takes the single manual only when none are listed', () => {
  expect(normalizeManuals({ manuals: [], manualUrl: 'https://m' })).toEqual(['https://m']);
  expect(normalizeManuals({ manuals: [{}], manualUrl: 'https://m' })).toEqual([]);
});

// Only the leading scheme changes, and a local service keeps http.
it.each([
  ['http://m.example.com/a?from=http://x', 'https://api.example.com', 'https://m.example.com/a?from=http://x'],
  ['//m.example.com/a', 'https://api.example.com', 'https://m.example.com/a'],
  ['http://localhost:4000/a', 'http://localhost:4000', 'http://localhost:4000/a'],
])('opens %s of a service at %s as %s', (address, service, opened) => {
  expect(toSecureAddress(address, service)).toBe(opened);
});
