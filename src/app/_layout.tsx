import { ScreenFailed } from '@/shell/ScreenFailed';

export { ErrorBoundary } from 'expo-router';
export { RootLayout as default } from '@/shell/RootLayout';

export const unstable_settings = { initialRouteName: '(tabs)', screenErrorBoundary: ScreenFailed };
