import { lazy, Suspense } from 'react';
import type { ClipPlayerProps } from './ClipPlayer';
import { VideoCover } from './VideoCover';

const ClipPlayer = lazy(() => import('./ClipPlayer'));

/** A clip; the player loads when the first one is shown. */
export const Clip = (props: ClipPlayerProps) => (
  <Suspense fallback={<VideoCover />}>
    <ClipPlayer {...props} />
  </Suspense>
);
