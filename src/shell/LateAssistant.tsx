import { lazy, Suspense, useEffect, useState } from 'react';
import { onStartupSplashFinished } from '@/stores/startupSplash';

/** The first screen has its figures by then. */
const CALM_MS = 2000;

const Assistant = lazy(() =>
  import('@/page/assistant/entry/Assistant').then(
    (module) => ({ default: module.Assistant }),
    // Without a connection the app goes on without it.
    () => ({ default: () => null }),
  ),
);

/** Brings the assistant once the start has calmed down; until then it is neither loaded nor evaluated. */
export function LateAssistant({ isEnabled }: { isEnabled: boolean }) {
  const [isDue, setDue] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const stopWaiting = onStartupSplashFinished(() => {
      timer = setTimeout(() => setDue(true), CALM_MS);
    });
    return () => {
      stopWaiting();
      clearTimeout(timer);
    };
  }, []);
  if (!isDue) return null;
  return (
    <Suspense fallback={null}>
      <Assistant isEnabled={isEnabled} />
    </Suspense>
  );
}
