import { useEffect, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { createPageFrame } from './pageFrame';
import type { WebPageProps } from './types';

export type * from './types';

/** The stand-in service speaks plain HTTP. */
export const allowsPlainHttp = true;

export function WebPage({ ref, source, title, settings, backgroundColor, ...events }: WebPageProps) {
  const host = useRef<HTMLDivElement>(null);
  const frame = useRef<ReturnType<typeof createPageFrame>>(null);
  const latest = useRef({ events, settings });
  useLayoutEffect(() => {
    latest.current = { events, settings };
  });
  useImperativeHandle(
    ref,
    () => ({
      run: (script) => frame.current?.run(script),
      reload: () => frame.current?.reload(),
      goBack: () => frame.current?.goBack(),
      stopLoading: () => frame.current?.stopLoading(),
    }),
    [],
  );
  const key = JSON.stringify(source);
  useEffect(() => {
    const page = createPageFrame(
      host.current!,
      title,
      () => latest.current.settings.injectedJavaScriptBeforeContentLoaded ?? '',
      () => latest.current.events,
    );
    frame.current = page;
    page.open(JSON.parse(key));
    return page.close;
    // eslint-disable-next-line react-hooks/exhaustive-deps -- another title is no other page
  }, [key]);
  return <div ref={host} data-testid={settings.testID} style={{ flex: 1, minHeight: 0, backgroundColor }} />;
}
