import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

// Module tests run in Node with the browser's platform variants, so nothing native is loaded.
export default defineConfig({
  resolve: {
    extensions: ['.web.ts', '.web.tsx', '.web.js', '.ts', '.tsx', '.mjs', '.js', '.json'],
    alias: [
      { find: /^@\//, replacement: fileURLToPath(new URL('./src/', import.meta.url)) },
      { find: /^react-native$/, replacement: 'react-native-web' },
    ],
  },
  ssr: { resolve: { mainFields: ['browser', 'module', 'main'] } },
  define: { __DEV__: 'false' },
  test: {
    include: ['src/**/*.test.{ts,tsx}', 'demo/**/*.test.ts', 'scripts/**/*.test.ts'],
    environment: 'node',
    // Packages for phones choose their browser variants only when they are resolved like the app's own files.
    server: { deps: { inline: [/node_modules\/react-native-(?!web)/, /node_modules\/@tamagui/, /node_modules\/expo-router/] } },
    pool: 'threads',
    env: {
      EXPO_PUBLIC_AREA_OC: 'https://oc.example.com',
      EXPO_PUBLIC_AREA_AS: 'https://as.example.com:8443',
      EXPO_PUBLIC_AREA_NA: 'https://na.example.com',
      EXPO_PUBLIC_AREA_PREVIEW: 'https://preview.example.com',
      EXPO_PUBLIC_CIPHER_IV: 'vectorForTesting',
      EXPO_PUBLIC_CAMERA_BINDING_KEY: 'cameraKeyForTest',
      EXPO_PUBLIC_CAMERA_API_AU: 'https://api.au.example.com',
      EXPO_PUBLIC_CAMERA_AUTH_AU: 'https://auth.au.example.com',
      EXPO_PUBLIC_CAMERA_API_CN: 'https://api.cn.example.com',
      EXPO_PUBLIC_CAMERA_AUTH_CN: 'https://auth.cn.example.com',
      EXPO_PUBLIC_INSTALLER_KEY: 'installerKeyTest',
      EXPO_PUBLIC_DOWNLOAD_PAGE: 'https://example.com/download',
    },
    setupFiles: ['./scripts/testSetup.ts'],
    // A busy machine is no fault.
    testTimeout: 60_000,
    hookTimeout: 60_000,
  },
});
