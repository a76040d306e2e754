import { router, type Href } from 'expo-router';
import { createElement } from 'react';
// @ts-expect-error -- the package brings no types
import { renderToString } from 'react-dom/server';
import { expect, it, vi } from 'vitest';
import { useDebounced, useNavigateOnce } from './navigation';

vi.mock('expo-router', () => ({ router: { push: vi.fn() } }));

it.each([
  ['useNavigateOnce', useNavigateOnce, [0, 700, 1600], [0, 1600]],
  ['useNavigateOnce', useNavigateOnce, [0, 1499, 1500], [0, 1500]],
  ['useDebounced', useDebounced, [0, 999, 1000], [0, 1000]],
])('%s opens no second screen too soon (case %#)', (_name, useNavigate, taps, opened) => {
  let navigate = (_target: Href) => {};
  renderToString(
    createElement(() => {
      navigate = useNavigate();
      return null;
    }),
  );
  const clock = vi.spyOn(performance, 'now');
  vi.mocked(router.push).mockClear();
  for (const time of taps) {
    clock.mockReturnValue(time);
    navigate(`/${time}` as Href);
  }
  clock.mockRestore();
  expect(vi.mocked(router.push).mock.calls).toEqual(opened.map((time) => [`/${time}`]));
});
