import type { ErrorBoundaryProps } from 'expo-router';
import { router } from 'expo-router';
import { LoadFailure } from '@/components/ui/LoadFailure';
import { Screen } from '@/components/ui/Screen';

/** Stands in for a screen that could not be drawn; the others, and the way to them, stay. */
export function ScreenFailed({ retry }: ErrorBoundaryProps) {
  return (
    <Screen title="" showBack={router.canGoBack()}>
      <LoadFailure onRetry={() => void retry()} />
    </Screen>
  );
}
